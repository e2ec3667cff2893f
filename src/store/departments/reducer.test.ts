import type { DepartmentView } from "@/records/organisation";

import type { Action } from "../action";
import {
  decreaseDepartmentMembers,
  decreaseDepartmentsMembers,
  decreaseStaffsDepartments,
  increaseDepartmentChildren,
  increaseDepartmentMembers,
  increaseStaffsDepartmentIds,
  moveStaffsDepartment,
  receiveDepartmentChildren,
  receiveDepartments,
  receiveStaffsDepartmentIds,
  receiveStaffsMainDepartmentId,
  updateDepartment,
} from "./actions";
import type { DepartmentChanges } from "./actions";
import { reducer } from "./reducer";

const reduce = (...list: Action[]) => list.reduce(reducer, undefined as never);

const department = (id: number, fields: Partial<DepartmentView> = {}) =>
  ({ id, parent_id: 0, roles_map: {}, member_ids: [], ...fields }) as DepartmentView;

const sales = department(1, { roles_map: { Manager: "m" }, member_ids: ["a", "b"] });
const stored = receiveDepartments({
  1: sales,
  2: department(2, { roles_map: { Hrg: "a" }, member_ids: ["c"] }),
});

it.each<[string, DepartmentChanges, Partial<DepartmentView>]>([
  [
    "a member becomes the manager",
    { roles_map: { Manager: "a" } },
    { roles_map: { Manager: "a" }, member_ids: ["b"] },
  ],
  ["the manager leaves", { roles_map: { Manager: "" } }, { roles_map: {}, member_ids: ["a", "b"] }],
  ["the manager is among the new members", { member_ids: ["m", "c"] }, { member_ids: ["c"] }],
  ["another field", { name: "Sales" }, { name: "Sales" }],
])("updates a department: %s", (_, changes, expected) => {
  expect(reduce(stored, updateDepartment(1, changes)).departments[1]).toEqual({ ...sales, ...expected });
});

it("adds members to a department but never its manager", () => {
  const state = reduce(stored);
  expect(reducer(state, increaseDepartmentMembers(1, ["m", "a"]))).toBe(state);
  expect(reducer(state, increaseDepartmentMembers(1, ["m", "c"])).departments[1]?.member_ids).toEqual([
    "a",
    "b",
    "c",
  ]);
  expect(reducer(state, decreaseDepartmentMembers(1, ["a"])).departments[1]?.member_ids).toEqual(["b"]);
});

it("removes leaving staff from their department and from every role", () => {
  const leaving = [
    { id: 1, member_ids: ["a"] },
    { id: 1, member_ids: ["m"] },
  ];
  const { departments } = reduce(stored, decreaseDepartmentsMembers(leaving));
  expect(departments).toEqual({
    1: department(1, { member_ids: ["b"] }),
    2: department(2, { member_ids: ["c"] }),
  });
});

it("adds departments only to lists that are loaded", () => {
  const state = reduce(receiveDepartmentChildren(1, []), receiveStaffsDepartmentIds({ a: [1] }));
  expect(reducer(state, increaseDepartmentChildren(1, [3])).departmentToChildrenMappings).toEqual({ 1: [3] });
  expect(reducer(state, increaseDepartmentChildren(2, [3]))).toBe(state);
  expect(reducer(state, increaseStaffsDepartmentIds(["b"], [3]))).toBe(state);
});

const people = [
  receiveStaffsDepartmentIds({ both: [1, 2, 9], origin: [1], neither: [9] }),
  receiveStaffsMainDepartmentId({ both: 1, origin: 1, neither: 9 }),
];

it("moves staff from one department to another", () => {
  const state = reduce(...people, moveStaffsDepartment(["both", "origin", "neither", "unknown"], 1, 2));
  expect(state.userIdDepartmentIdsMappings).toEqual({ both: [2, 9], origin: [2], neither: [9, 2] });
  expect(state.userIdMainDepartmentIdMappings).toEqual({ both: 2, origin: 2, neither: 9 });
});

it("replaces a removed main department with the remaining one that has the lowest id", () => {
  const state = reduce(...people, decreaseStaffsDepartments(["both", "origin", "neither"], new Set([1])));
  expect(state.userIdDepartmentIdsMappings).toEqual({ both: [2, 9], neither: [9] });
  expect(state.userIdMainDepartmentIdMappings).toEqual({ both: 2, neither: 9 });
});
