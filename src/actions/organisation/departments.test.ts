import { DepartmentClient } from "@/client/routes/organisation";
import type { DepartmentView } from "@/records/organisation";
import { receiveDepartments } from "@/store/departments/actions";
import * as selectors from "@/store/departments/selectors";
import type { AppStore } from "@/store/types";
import { connectToService } from "@/testing/connectToService";

import * as departments from "./departments";
import { loadStaffViewsIfNeed } from "./staffs";
import { who } from "../../../service/demo/people";

let service: Awaited<ReturnType<typeof connectToService>>;
let store: AppStore;

beforeAll(async () => {
  service = await connectToService();
  await service.dev("POST /reset", { seed: "demo" });
});
beforeEach(async () => {
  store = await service.signIn("13800000001");
});
afterAll(() => service.close());

const names = (list: DepartmentView[] | null | undefined) => list?.map(({ name }) => name);

it("learns the root department from a staff member's department path", async () => {
  const getPaths = selectors.makeGetDepartmentFullPathsByUserId();
  expect(getPaths(store.getState(), who.lilei)).toEqual({});
  await store.dispatch(departments.loadStaffDepartmentFullPaths(who.lilei));

  const { fullPaths = {}, missingIds } = getPaths(store.getState(), who.lilei);
  expect(Object.values(fullPaths).map(names)).toEqual([["示例科技", "研发中心", "前端组"]]);
  expect(missingIds).toEqual([]);
  const [named] = selectors.makeGetDepartmentFullNameByUserId()(store.getState(), who.lilei) ?? [];
  expect(named).toMatchObject({ name: "前端组", fullName: "示例科技-研发中心-前端组" });
  const [path] = Object.values(fullPaths);
  expect(selectors.getRootDepartmentId(store.getState())).toBe(path?.[0]?.id);
  expect(selectors.getMainDepartmentId(store.getState(), who.lilei)).toBe(path?.[2]?.id);
});

it("distinguishes a department without children from one whose children are not loaded", async () => {
  const { data: root } = await store.dispatch(departments.loadSingleDepartment(0));
  const getChildren = selectors.makeGetDepartmentChildrenById();
  const childrenOf = (id = 0) => getChildren(store.getState(), id);

  expect(childrenOf(root?.id)).toBeNull();
  const { data: childIds } = await store.dispatch(departments.loadDepartmentsChildren([root?.id ?? 0, -1]));
  const children = childrenOf(root?.id);
  expect(names(children)).toEqual(["研发中心", "产品设计部", "市场销售部", "战略规划部"]);
  expect(children?.map(({ id }) => id)).toEqual(childIds);

  const leaf = children?.[3]?.id;
  expect(childrenOf(leaf)).toBeNull();
  await store.dispatch(departments.loadDepartmentTree(0));
  expect(childrenOf(leaf)).toEqual([]);
  expect(selectors.getFullTreeLoaded(store.getState())).toBe(true);
});

it("reads null as an empty list or map", async () => {
  const answer = (route: keyof typeof DepartmentClient, reply: unknown) =>
    jest.spyOn(DepartmentClient, route).mockResolvedValueOnce(reply as never);
  const childIds = (id: number) =>
    selectors.getDepartmentToChildrenMappingsByDepartmentId(store.getState(), id);

  answer("getDepartmentChildren", null);
  await store.dispatch(departments.loadDepartmentChildren(8));
  expect(childIds(8)).toEqual([]);
  answer("getDepartmentTree", { id: 9, children: null });
  await store.dispatch(departments.loadDepartmentTree(9));
  expect(childIds(9)).toEqual([]);
  answer("getStaffDepartmentFullPaths", { departments: null, department_ids: null });
  const { data } = await store.dispatch(departments.loadStaffDepartmentFullPaths(who.lilei));
  expect(data).toEqual({ departments: {}, department_ids: [] });
});

it("returns the same members when somebody else is loaded", async () => {
  const { data: tree } = await store.dispatch(departments.loadDepartmentTree(0));
  const product = tree?.children?.find(({ name }) => name === "产品设计部");
  const getMembers = selectors.makeGetDepartmentMembersById();
  const members = () => getMembers(store.getState(), product?.id ?? 0);

  expect(members()).toEqual([]);
  await store.dispatch(loadStaffViewsIfNeed(product?.member_ids ?? []));
  const loaded = members();
  expect(loaded?.map(({ user_id }) => user_id)).toEqual(product?.member_ids);
  await store.dispatch(loadStaffViewsIfNeed([who.lilei]));
  expect(members()).toBe(loaded);
});

it("finds no department path when an ancestor is missing or the path is circular", () => {
  const department = (id: number, parent_id: number) => ({ id, parent_id }) as DepartmentView;
  const stored = { 1: department(1, 0), 2: department(2, 1), 4: department(4, 3), 5: department(5, 6) };
  store.dispatch(receiveDepartments({ ...stored, 6: department(6, 5) }));
  const getAncestors = (id: number) => selectors.getDepartmentAncestorNav(store.getState(), id);
  expect([1, 2, 3, 4, 5].map((id) => getAncestors(id)?.map((one) => one.id))).toEqual([
    [1],
    [1, 2],
    undefined,
    [],
    [],
  ]);
});
