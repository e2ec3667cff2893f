import { UserTypes } from "@/constants/actionTypes";
import type { Invite, User } from "@/records/organisation";

import type { Action } from "../action";
import { appendInvite, receivedGuideCategory, receivedGuidePushes, receivedModifiedPhone } from "./actions";
import { reducer } from "./reducer";

const reduce = (...list: Action[]) => list.reduce(reducer, undefined as never);

const received = (fields: Partial<User>): Action => ({
  type: UserTypes.RECEIVED_MY_PROFILES,
  data: { id: "u", phone: "1", ...fields } as User,
});

it("changes the fields of a stored profile only", () => {
  const state = reduce(
    received({}),
    receivedModifiedPhone({ user_id: "u", phone: "2" }),
    receivedModifiedPhone({ user_id: "unknown", phone: "3" }),
    receivedGuideCategory("u", "task"),
    receivedGuidePushes("u", { a: 1, b: 1 }),
    receivedGuidePushes("u", { b: 2 }),
  );
  expect(state.profiles).toEqual({
    u: { id: "u", phone: "2", props: { guide_categories: ["task"], guide_pushes: { a: 1, b: 2 } } },
  });
});

it("keeps the accepted terms when the profile is loaded again", () => {
  const state = reduce(received({ terms_of_service_id: "t" }), received({ phone: "2" }));
  expect(state.profiles.u).toMatchObject({ phone: "2", terms_of_service_id: "t" });
});

it("keeps one invitation per enterprise, the latest last", () => {
  const invites = ["a", "b", "a"].map((enterprise_id, i) => ({ invite_id: `${i}`, enterprise_id }) as Invite);
  expect(reduce(...invites.map(appendInvite)).inviteList).toEqual([invites[1], invites[2]]);
});
