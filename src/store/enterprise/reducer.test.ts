import { EnterpriseTypes, UserTypes } from "@/constants/actionTypes";
import type { EnterpriseInfo } from "@/records/organisation";

import type { Action } from "../action";
import {
  addEnterprise,
  addedAdminIds,
  checkoutEnterprise,
  receivedAdminIds,
  receivedCurrentEnterprise,
  receivedCurrentEnterpriseInvites,
  updateEnterprise,
  updateEnterpriseProps,
} from "./actions";
import { reducer } from "./reducer";

const reduce = (...list: Action[]) => list.reduce(reducer, undefined as never);

const enterprise = (id: string, fields: Partial<EnterpriseInfo> = {}) =>
  ({ id, full_name: id, props: { permissions: {} }, ...fields }) as EnterpriseInfo;

const loaded: Action[] = [
  { type: EnterpriseTypes.RECEIVED_MY_ENTERPRISE_LIST, data: [enterprise("a"), enterprise("b")] },
  checkoutEnterprise("a"),
  receivedCurrentEnterprise(enterprise("a")),
  receivedAdminIds(["u"]),
  receivedCurrentEnterpriseInvites(["i"]),
];

it("keeps only the list of enterprises when another one is entered", () => {
  const state = reduce(...loaded, checkoutEnterprise("b"), addedAdminIds(["too early"]));
  expect(state).toMatchObject({ currentEnterpriseId: "b", enterpriseInfo: {}, adminList: null, invites: [] });
  expect(state.enterprises).toHaveLength(2);
  expect(reducer(state, { type: UserTypes.LOGOUT_SUCCESS })).toMatchObject({
    currentEnterpriseId: "",
    enterprises: [],
  });
});

it("handles administrators with the actions common to all id lists", () => {
  const covered = reduce(...loaded, { type: "COVERED_ADMIN_IDS", data: { ids: ["v"] } } as never);
  expect(covered.adminList).toEqual(["v"]);
  expect(reducer(covered, { type: "RESET_ADMIN_IDS" } as never).adminList).toBeNull();
});

it("updates an enterprise both in the list and as the current one", () => {
  const props = { permissions: { all: true } };
  const state = reduce(
    ...loaded,
    updateEnterprise({ a: { full_name: "A" }, unknown: { full_name: "?" } }),
    updateEnterpriseProps({ id: "a", props }),
  );
  const changed = enterprise("a", { full_name: "A", props });
  expect(state).toMatchObject({ enterpriseInfo: changed, enterprises: [changed, enterprise("b")] });
});

it("lists a new enterprise once, even if the list has it already", () => {
  const ids = reduce(...loaded, addEnterprise(enterprise("b")), addEnterprise(enterprise("c"))).enterprises;
  expect(ids.map(({ id }) => id)).toEqual(["c", "b", "a"]);
});
