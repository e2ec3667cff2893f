import type { User } from "@/records/organisation";
import { checkoutEnterprise, receivedAdminIds } from "@/store/enterprise/actions";
import { receivedAuthorisedTokens, receivedUserRoles } from "@/store/roles/actions";
import type { AppStore } from "@/store/types";
import { makeStore } from "@/testing/store";

import type { WebsocketMessage } from "../eventFamily";
import { handleEvent } from "../handlerMap";

let store: AppStore;
beforeEach(() => {
  store = makeStore();
  store.dispatch({ type: "RECEIVED_ME", data: { id: "me" } as User });
  store.dispatch(checkoutEnterprise("here"));
  store.dispatch(receivedAdminIds(["boss"]));
  store.dispatch(receivedUserRoles(["Member"]));
  store.dispatch(receivedAuthorisedTokens(["a"]));
});

const dispatchEvent = (event: string, data: object) =>
  store.dispatch(handleEvent({ event, data: { enterprise_id: "here", ...data } } as WebsocketMessage));

test.each([
  ["others become administrators", ["x", "y"], "Admin", false, ["boss", "x", "y"], ["Member"]],
  ["the user becomes an administrator", ["me"], "Admin", false, ["boss", "me"], ["Member", "Admin"]],
  ["the user gets another role", ["me"], "PerformanceAdmin", false, ["boss"], ["Member", "PerformanceAdmin"]],
  ["an administrator loses that role", ["boss"], "Admin", true, [], ["Member"]],
  ["the user loses a role", ["me", "boss"], "Member", true, ["boss"], []],
])("updates administrators and roles when %s", async (_, user_ids, role_name, deleted, admins, roles) => {
  await dispatchEvent("staffs_role_updated", { enterprise_id: "elsewhere", user_ids, role_name, deleted });
  expect(store.getState().entities.enterprise.adminList).toEqual(["boss"]);
  await dispatchEvent("staffs_role_updated", { user_ids, role_name, deleted });
  expect(store.getState().entities.enterprise.adminList).toEqual(admins);
  expect(store.getState().entities.roles.roles).toEqual(roles);
});

it("grants and withdraws features of the task application only", async () => {
  const feature = (token: string, application = "Task") => ({ application, token });
  const features = [feature("b"), feature("c", "Other")];
  await dispatchEvent("authorization_updated", { features, incremental: true });
  expect([...store.getState().entities.roles.authorisedTokens!]).toEqual(["a", "b"]);
  await dispatchEvent("authorization_updated", { features: [feature("a")], incremental: false });
  expect([...store.getState().entities.roles.authorisedTokens!]).toEqual(["b"]);
});

it("keeps the todo count when an event has none", async () => {
  await dispatchEvent("perf_todo_count", { total_todo_count: 0 });
  await dispatchEvent("perf_todo_count", {});
  expect(store.getState().entities.performances.todoCount).toBe(0);
});
