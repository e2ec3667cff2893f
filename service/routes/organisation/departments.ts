/** Departments and their people. A manager is listed only in `roles_map`, never in `member_ids`. */
import { z } from "zod";

import type { Id } from "../../../src/records/common";
import type { DepartmentView } from "../../../src/records/organisation";
import { assertAdmin, assertStaff } from "../../core/access";
import { data, isStaff, nextNumber, staffsOf } from "../../core/data";
import { fail, route } from "../../core/http";
import { emit } from "../../core/hub";
import { assistantPost } from "../../core/posts";
import { ids, numbers } from "../../core/shapes";

export const departmentsOf = (enterpriseId: Id) =>
  [...data.departments.values()].filter((d) => d.enterprise_id === enterpriseId);

export const rootOf = (enterpriseId: Id) => departmentsOf(enterpriseId).find((d) => !d.parent_id)!;

const childrenOf = (id: number) => [...data.departments.values()].filter((d) => d.parent_id === id);

/** The department and all below it. */
export const branchOf = (d: DepartmentView): DepartmentView[] => [d, ...childrenOf(d.id).flatMap(branchOf)];

/** The manager first. */
export const peopleOf = ({ member_ids, roles_map }: DepartmentView): Id[] =>
  roles_map.Manager ? [roles_map.Manager, ...member_ids] : member_ids;

export const hasPerson = (d: DepartmentView, userId: Id) => peopleOf(d).includes(userId);

/** Returns the departments of a person. The first is the main department. */
const departmentsWith = (enterpriseId: Id, userId: Id) =>
  departmentsOf(enterpriseId).filter((d) => hasPerson(d, userId));

/** 0 stands for the root department. */
function department(enterpriseId: Id, id: string | number): DepartmentView {
  const found = Number(id) ? data.departments.get(Number(id)) : rootOf(enterpriseId);
  return found?.enterprise_id === enterpriseId ? found : fail(404, "not_found");
}

const newDepartment = z.object({
  enterprise_id: z.string(),
  name: z.string(),
  parent_id: z.int(),
  manager_id: z.string().nullish(),
  hrg_id: z.string().nullish(),
  member_ids: ids.optional(),
});
type NewDepartment = z.infer<typeof newDepartment>;

export function createDepartment(values: NewDepartment): DepartmentView {
  const { manager_id, hrg_id, member_ids = [], enterprise_id, name, parent_id } = values;
  const created: DepartmentView = {
    id: nextNumber("departments"),
    enterprise_id,
    parent_id,
    name,
    leaf: true,
    roles_map: { ...(manager_id && { Manager: manager_id }), ...(hrg_id && { Hrg: hrg_id }) },
    member_ids: [...new Set(member_ids)].filter((id) => id !== manager_id),
  };
  data.departments.set(created.id, created);
  const parent = data.departments.get(parent_id);
  if (parent) parent.leaf = false;
  return created;
}

/** Removes the user from all departments and returns their ids. */
export function leaveDepartments(enterpriseId: Id, userId: Id): number[] {
  const left = departmentsOf(enterpriseId).filter((d) => hasPerson(d, userId) || d.roles_map.Hrg === userId);
  for (const d of left) {
    d.member_ids = d.member_ids.filter((id) => id !== userId);
    if (d.roles_map.Manager === userId) delete d.roles_map.Manager;
    if (d.roles_map.Hrg === userId) delete d.roles_map.Hrg;
  }
  return left.map((d) => d.id);
}

export const noDepartmentChange = {
  increased_departments: [] as DepartmentView[],
  decreased_departments: [] as DepartmentView[],
  to_manager_department_ids: [] as number[],
  to_member_department_ids: [] as number[],
};

export function checkDepartments(enterpriseId: Id, targets: { department_id: number }[] = []): void {
  for (const { department_id } of targets) {
    if (data.departments.get(department_id)?.enterprise_id !== enterpriseId)
      fail(400, "invalid_department_id");
  }
}

/** Changes the manager. The former one remains an ordinary member. */
function setManager(d: DepartmentView, managerId: Id | undefined): void {
  const formerManager = d.roles_map.Manager;
  if (formerManager) d.member_ids.push(formerManager);
  d.roles_map.Manager = managerId;
  d.member_ids = d.member_ids.filter((id) => id !== managerId);
}

/** Puts the user into exactly these departments. A manager who is given the role "Member" remains the manager. */
export function setDepartments(
  enterpriseId: Id,
  userId: Id,
  memberships: { department_id: number; role: string }[],
) {
  checkDepartments(enterpriseId, memberships);
  const before = new Set(departmentsWith(enterpriseId, userId));
  const result = structuredClone(noDepartmentChange);
  for (const { department_id, role } of memberships) {
    const target = data.departments.get(department_id)!;
    if (role === "Manager" && target.roles_map.Manager !== userId) {
      setManager(target, userId);
      result.to_manager_department_ids.push(target.id);
    } else if (!hasPerson(target, userId)) {
      target.member_ids.push(userId);
      result.to_member_department_ids.push(target.id);
    }
    if (!before.delete(target)) result.increased_departments.push(target);
  }
  for (const left of before) {
    left.member_ids = left.member_ids.filter((id) => id !== userId);
    if (left.roles_map.Manager === userId) delete left.roles_map.Manager;
    result.decreased_departments.push(left);
  }
  return { ...result, main_department_id: departmentsWith(enterpriseId, userId)[0]?.id };
}

// --- Reading ---

export function departmentTree(d: DepartmentView): DepartmentView {
  return { ...d, children: childrenOf(d.id).map(departmentTree) };
}

const byId = (list: DepartmentView[]) => Object.fromEntries(list.map((d) => [d.id, d]));

function withAncestors(d: DepartmentView | undefined): DepartmentView[] {
  return d ? [d, ...withAncestors(data.departments.get(d.parent_id))] : [];
}

route("GET /enterprises/:e/departments/:id", ({ userId, params }) => {
  assertStaff(params.e, userId);
  return department(params.e, params.id);
});

route("GET /enterprises/:e/departments/:id/children", ({ userId, params }) => {
  assertStaff(params.e, userId);
  return byId(childrenOf(department(params.e, params.id).id));
});

route("GET /enterprises/:e/departments/:id/tree", ({ userId, params }) => {
  assertStaff(params.e, userId);
  return departmentTree(department(params.e, params.id));
});

route("POST /enterprises/:e/departments/full_paths", ({ userId, params, body }) => {
  assertStaff(params.e, userId);
  const requestedIds = body(numbers);
  const requested = departmentsOf(params.e).filter(({ id }) => requestedIds.includes(id));
  return byId(requested.flatMap(withAncestors));
});

route("GET /enterprises/:e/staffs/:user/departments/full_paths", ({ userId, params }) => {
  assertStaff(params.e, userId);
  const userDepartments = departmentsWith(params.e, params.user);
  const department_ids = userDepartments.map((d) => d.id);
  return {
    departments: byId(userDepartments.flatMap(withAncestors)),
    department_ids,
    main_department_id: department_ids[0],
  };
});

route("POST /departments/:parent/existed", ({ userId, body, params }) => {
  const parent = data.departments.get(Number(params.parent)) ?? fail(404, "not_found");
  assertStaff(parent.enterprise_id, userId);
  const { name } = body(newDepartment.pick({ name: true }));
  return { existed: childrenOf(parent.id).some((d) => d.name === name) };
});

// --- Changes ---

function announce(enterpriseId: Id, event: string, payload: object): void {
  const to = staffsOf(enterpriseId).map((s) => s.user_id);
  emit(event, { to, enterprise_id: enterpriseId }, payload);
}

function changeableDepartment(userId: Id, id: string): DepartmentView {
  const found = data.departments.get(Number(id)) ?? fail(404, "not_found");
  assertAdmin(found.enterprise_id, userId);
  return found;
}

/** Refuses people who don't work in the enterprise. */
function assertPeople(enterpriseId: Id, { manager_id, hrg_id, member_ids = [] }: Partial<NewDepartment>) {
  const people = [manager_id, hrg_id, ...member_ids];
  if (people.some((id) => id && !isStaff(enterpriseId, id))) fail(400, "invalid_params");
}

route("POST /departments", ({ userId, body }) => {
  const values = body(newDepartment);
  assertAdmin(values.enterprise_id, userId);
  const parent_id = department(values.enterprise_id, values.parent_id).id;
  assertPeople(values.enterprise_id, values);
  if (!values.name.trim()) fail(400, "invalid_params");
  const created = createDepartment({ ...values, parent_id });
  announce(values.enterprise_id, "department_created", created);
  const departments = [{ id: created.id, name: created.name }];
  assistantPost(values.enterprise_id, "custom_department_created", { user_id: userId, departments });
  return created;
});

for (const suffix of ["", "/single"] as const) {
  route(`PUT /departments/:id${suffix}`, ({ userId, params, body }) => {
    const changed = changeableDepartment(userId, params.id);
    const change = body(newDepartment.partial());
    assertPeople(changed.enterprise_id, change);
    const { name, manager_id, hrg_id, parent_id, member_ids = [] } = change;
    const details: Record<string, unknown> = {};
    if (name !== undefined) changed.name = name.trim() || fail(400, "invalid_params");
    if (hrg_id !== undefined) changed.roles_map.Hrg = hrg_id || undefined;
    if (manager_id !== undefined) {
      setManager(changed, manager_id || undefined);
      details.manager_joined = Boolean(manager_id);
    }
    if (parent_id !== undefined) details.origin_parent_department = move(changed, parent_id);
    const increase = member_ids.filter((id) => !hasPerson(changed, id));
    if (increase.length) {
      changed.member_ids.push(...new Set(increase));
      details.increase_member_ids = increase;
    }
    announce(changed.enterprise_id, "department_updated", { department: changed, ...details });
    return changed;
  });
}

/** Moves a department below another. Returns its former parent as it is after the move. */
function move(moved: DepartmentView, parentId: number): DepartmentView | undefined {
  const target = department(moved.enterprise_id, parentId);
  if (!moved.parent_id || withAncestors(target).includes(moved)) fail(400, "invalid_parent_id");
  const former = data.departments.get(moved.parent_id);
  moved.parent_id = target.id;
  target.leaf = false;
  if (former) former.leaf = !childrenOf(former.id).length;
  return former;
}

route("DELETE /departments/:id", ({ userId, params }) => {
  const removed = changeableDepartment(userId, params.id);
  const parent = data.departments.get(removed.parent_id) ?? fail(400, "invalid_parent_id");
  const branch = branchOf(removed);
  const involved = new Set(branch.flatMap(peopleOf));
  for (const { id } of branch) data.departments.delete(id);
  const rest = departmentsOf(removed.enterprise_id);
  const added = [...involved].filter((id) => !rest.some((d) => hasPerson(d, id)));
  parent.member_ids.push(...added);
  parent.leaf = !childrenOf(parent.id).length;
  announce(removed.enterprise_id, "department_removed", {
    id: removed.id,
    descendant_ids: branch.slice(1).map((d) => d.id),
    involved_user_ids: [...involved],
    parent_id: parent.id,
    parent_leaf: parent.leaf,
    parent_added_member_ids: added,
  });
});

route("POST /departments/members/:from/target/:to", ({ userId, params, body }) => {
  const from = changeableDepartment(userId, params.from);
  const to = department(from.enterprise_id, params.to);
  const member_ids = body(ids).filter((id) => hasPerson(from, id));
  if (from === to) return;
  from.member_ids = from.member_ids.filter((id) => !member_ids.includes(id));
  for (const id of member_ids) {
    if (from.roles_map.Manager === id) delete from.roles_map.Manager;
    if (!hasPerson(to, id)) to.member_ids.push(id);
  }
  const payload = { origin_department_id: from.id, target_department_id: to.id, member_ids };
  announce(from.enterprise_id, "department_members_moved", payload);
});
