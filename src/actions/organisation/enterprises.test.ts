import { UserTypes } from "@/constants/actionTypes";
import { getAllDepartments } from "@/store/departments/selectors";
import { getCurrentEnterpriseId, getEnterpriseIds } from "@/store/enterprise/selectors";
import { getUserRoles } from "@/store/roles/selectors";
import { getCurrentStaff, getCurrentEnterpriseAllStaffs } from "@/store/staffs/selectors";
import type { AppStore } from "@/store/types";
import { connectToService } from "@/testing/connectToService";

import { loadDepartmentTree } from "./departments";
import { checkoutEnterprise, loadEnterprises } from "./enterprises";
import { getStaffListByUserIds } from "./staffs";
import { fixedId } from "../../../service/core/data";
import { enterprises } from "../../../service/demo/people";
import { loadMe } from "../session/signIn";

const { a: first, b: second } = enterprises;

let service: Awaited<ReturnType<typeof connectToService>>;
let store: AppStore;

beforeAll(async () => {
  service = await connectToService();
});
beforeEach(async () => {
  await service.dev("POST /reset", { seed: "demo" });
  store = await service.signIn("13800000001");
});
afterAll(() => service.close());

const rule = (line: string, answer: object) => {
  const [method, path] = line.split(" ");
  return service.dev("POST /rules", { method, path, ...answer });
};
const release = (name: string) => service.dev(`POST /rules/${name}/release`);
const current = () => getCurrentEnterpriseId(store.getState());

it("enters the last used enterprise as long as the user belongs to it", async () => {
  expect(current()).toBe(first);
  await store.dispatch(checkoutEnterprise(second));
  await store.dispatch(loadEnterprises());
  expect(current()).toBe(second);
  expect(getUserRoles(store.getState())).toEqual(["Member"]);
  expect(getCurrentStaff(store.getState())?.duty).toBe("顾问");

  await rule("GET /enterprises", { body: [{ id: first }] });
  await store.dispatch(loadEnterprises());
  expect(current()).toBe(first);

  await rule("GET /enterprises", { body: [] });
  await store.dispatch(loadEnterprises());
  expect(current()).toBe("");
});

it("enters an enterprise without waiting for the user's roles, and retries loading them", async () => {
  await rule("GET /enterprises/*/user/roles", { status: 500, times: 2 });
  await store.dispatch(checkoutEnterprise(second));
  expect([current(), getUserRoles(store.getState())]).toEqual([second, null]);
  while (!getUserRoles(store.getState())) await new Promise((resolve) => setTimeout(resolve, 50));
  expect(getUserRoles(store.getState())).toEqual(["Member"]);
});

it("leaves an enterprise that the user was removed from, even when no other can be entered", async () => {
  await rule("GET /enterprises", { body: [{ id: second }] });
  await rule("PUT /users/last_enterprise/*", { status: 500 });
  await store.dispatch(loadEnterprises());
  expect(current()).toBe("");
});

it("keeps the current enterprise when the list of enterprises fails to load", async () => {
  await rule("GET /enterprises", { status: 500 });
  expect((await store.dispatch(loadMe())).error).toBeDefined();
  expect(getEnterpriseIds(store.getState())).toContain(first);
  expect(current()).toBe(first);
});

it.each([
  [500, true],
  [403, false],
])(
  "keeps the data of the previous start only if the enterprise is refused for good: %i",
  async (status, fails) => {
    await rule("PUT /users/last_enterprise/*", { status });
    expect(!!(await store.dispatch(loadMe())).error).toBe(fails);
    expect(current()).toBe(first);
  },
);

it("drops a response that arrives after an enterprise switch", async () => {
  await rule("GET /enterprises/*/departments/0/tree", { hold: "tree" });
  const loading = store.dispatch(loadDepartmentTree(0));
  await service.waitForRequests("/enterprises/*/departments/0/tree");
  await store.dispatch(checkoutEnterprise(second));
  await release("tree");
  expect((await loading).error).toBeDefined();
  expect(getAllDepartments(store.getState())).toEqual({});
});

it("enters the enterprise chosen last, and none after a logout", async () => {
  await rule("PUT /users/last_enterprise/*", { hold: "switch" });
  const overtaken = store.dispatch(checkoutEnterprise(second));
  await service.waitForRequests(`/users/last_enterprise/${second}`);
  await store.dispatch(checkoutEnterprise(first));
  await release("switch");
  expect((await overtaken).error).toBeDefined();
  expect(current()).toBe(first);

  await service.dev("DELETE /requests");
  await rule("PUT /users/last_enterprise/*", { hold: "switch" });
  const late = store.dispatch(checkoutEnterprise(second));
  await service.waitForRequests(`/users/last_enterprise/${second}`);
  store.dispatch({ type: UserTypes.LOGOUT_SUCCESS });
  await release("switch");
  expect((await late).error).toBeDefined();
  expect(current()).toBe("");
});

it("loads long staff lists in batches, and stores all or none", async () => {
  await store.dispatch(checkoutEnterprise(second));
  const userIds = Array.from({ length: 120 }, (_, i) => fixedId(`designer${i}`));
  const path = `/enterprises/${second}/staffs/list`;
  const stored = () => Object.keys(getCurrentEnterpriseAllStaffs(store.getState())).length;

  await service.dev("DELETE /requests");
  await rule(`POST ${path}`, { delay_ms: 0 });
  await rule(`POST ${path}`, { status: 500 });
  expect((await store.dispatch(getStaffListByUserIds(userIds, second))).error).toBeDefined();
  expect(stored()).toBe(1);

  await service.dev("DELETE /requests");
  expect((await store.dispatch(getStaffListByUserIds(userIds, second))).data).toHaveLength(120);
  expect(stored()).toBe(121);
  const requests = await service.dev<{ body: string[] }[]>(`GET /requests?path=${path}`);
  expect(requests.map(({ body }) => body.length)).toEqual([50, 50, 20]);
});
