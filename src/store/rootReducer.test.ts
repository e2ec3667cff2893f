import { UserTypes } from "@/constants/actionTypes";

import type { Action } from "./action";
import { checkoutEnterprise } from "./enterprise/actions";
import { createInitialState, rootReducer, type RootState } from "./rootReducer";

type Entities = Record<string, Record<string, unknown>>;

/** Returns the fields of the entities that still have their values after the action. */
function findKeptFields(action: Action) {
  const state = createInitialState();
  const filled: Entities = {};
  for (const [slice, fields] of Object.entries(state.entities as unknown as Entities))
    filled[slice] = Object.fromEntries(
      Object.entries(fields).map(([name, value]) => [name, Array.isArray(value) ? [] : {}]),
    );
  const next = rootReducer({ ...state, entities: filled } as unknown as RootState, action);
  const entities = next.entities as unknown as Entities;
  return Object.entries(filled).flatMap(([slice, fields]) =>
    Object.keys(fields)
      .filter((name) => entities[slice]![name] === fields[name])
      .map((name) => `${slice}.${name}`),
  );
}

const ofThisDevice = ["general.appState", "general.deviceToken", "general.currentPath"];
const ofAllUsers = ["commands.commands", "commands.orderedCommandKeys", "dingtalk.conversationInfo"];
const ofTheUser = /^(general|users|emojis|alerts|guides|search)\./;
const ofAllCompanies = [
  "posts.enterprisePostSummaries",
  "posts.groupPendingIds",
  "enterprise.enterprises",
  "notices.notices",
  "notices.sendings",
  "notices.unconfirmedSendingIds",
  "steps.unsent",
];

test("a sign-out removes all data of the user", () => {
  const kept = findKeptFields({ type: UserTypes.LOGOUT_SUCCESS } as Action);
  expect(kept).toEqual([...ofThisDevice, ...ofAllUsers]);
});

test("a switch of the company removes all data of the previous one", () => {
  const kept = findKeptFields(checkoutEnterprise("next"));
  const expected = new Set([...ofAllCompanies, ...ofAllUsers]);
  expect(new Set(kept.filter((name) => !ofTheUser.test(name)))).toEqual(expected);
});
