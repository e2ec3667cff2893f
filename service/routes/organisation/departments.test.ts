import {
  addDepartment,
  deleteDepartment,
  loadDepartmentTree,
  modifyDepartment,
  moveDepartmentMembers,
} from "@/actions/organisation/departments";
import { dismissStaffs } from "@/actions/organisation/staffs";
import type { Result } from "@/common/result";
import { getAllDepartments } from "@/store/departments/selectors";
import type { AppStore, Thunk } from "@/store/types";
import { connectToService } from "@/testing/connectToService";

import { fixedId } from "../../core/data";

const company = fixedId("shilikeji");
const [admin, member] = ["13800000001", "13800000002"];
const [wangwu, lisi, stranger] = ["wangwu", "lisi", "worker1"].map(fixedId) as [string, string, string];

let service: Awaited<ReturnType<typeof connectToService>>;
beforeAll(async () => {
  service = await connectToService();
  await service.dev("POST /reset", { seed: "demo" });
});
afterAll(() => service.close());

const idOf = (store: AppStore, name: string) =>
  Object.values(getAllDepartments(store.getState())).find((department) => department?.name === name)!.id;

type Change = (id: (name: string) => number) => Thunk<Promise<Result<unknown>>>;
const create = (parent_id: number, people: object) =>
  addDepartment({ enterprise_id: company, name: "测试组", parent_id, member_ids: [], ...people });
const dismiss = (user_ids: string[], successor: string | null) =>
  dismissStaffs({ user_ids, inheritor_ids: [successor] });

test.each<[string, string, Change, string]>([
  ["a department created by a member", member, (id) => create(id("研发中心"), {}), "invalid_authority"],
  [
    "a stranger as the manager of a department",
    admin,
    (id) => create(id("研发中心"), { manager_id: stranger }),
    "invalid_params",
  ],
  [
    "a stranger as a member of a department",
    admin,
    (id) => create(id("研发中心"), { member_ids: [stranger] }),
    "invalid_params",
  ],
  [
    "a department below itself",
    admin,
    (id) => modifyDepartment({ parent_id: id("研发中心") }, id("研发中心"), "single"),
    "invalid_parent_id",
  ],
  [
    "a department below its own subdepartment",
    admin,
    (id) => modifyDepartment({ parent_id: id("前端组") }, id("研发中心"), "single"),
    "invalid_parent_id",
  ],
  ["deleting the root department", admin, (id) => deleteDepartment(id("示例科技")), "invalid_parent_id"],
  [
    "a move by a member",
    member,
    (id) => moveDepartmentMembers(id("研发中心"), id("前端组"), [lisi]),
    "invalid_authority",
  ],
  ["a dismissal by a member", member, () => dismiss([wangwu], null), "invalid_authority"],
  ["the dismissal of the only administrator", admin, () => dismiss([wangwu], lisi), "invalid_final_admin"],
  ["a successor who is dismissed, too", admin, () => dismiss([lisi], lisi), "invalid_params"],
])("the service refuses %s", async (_, phone, change, expected) => {
  const store = await service.signIn(phone);
  await store.dispatch(loadDepartmentTree(0));
  const { error } = await store.dispatch(change((name) => idOf(store, name)));
  expect(error?.server_error_id).toBe(expected);
});
