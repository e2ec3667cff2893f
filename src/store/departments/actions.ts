import { DepartmentTypes } from "@/constants/actionTypes";
import type { Id } from "@/records/common";
import type { DepartmentView } from "@/records/organisation";

/** Changed fields of a department. An empty user id in `roles_map` leaves the role vacant. */
export type DepartmentChanges = Partial<Omit<DepartmentView, "roles_map">> & {
  roles_map?: { [Role in keyof DepartmentView["roles_map"]]: Id | null };
};

export const receiveDepartmentRootId = (id: number) => ({
  type: DepartmentTypes.RECEIVE_ROOT_DEPARTMENT_ID,
  data: id,
});

export const receiveDepartments = (map: Record<string, DepartmentView | undefined>) => ({
  type: DepartmentTypes.RECEIVE_DEPARTMENTS,
  data: map,
});

export const removeDepartments = (ids: number[]) => ({ type: DepartmentTypes.REMOVE_DEPARTMENTS, data: ids });

export const updateDepartment = (id: number, properties: DepartmentChanges) => ({
  type: DepartmentTypes.UPDATE_DEPARTMENT,
  data: { id, properties },
});

export const increaseDepartmentMembers = (id: number, increaseMemberIds: Id[]) => ({
  type: DepartmentTypes.INCREASE_DEPARTMENT_MEMBERS,
  data: { id, increaseMemberIds },
});

export const decreaseDepartmentMembers = (id: number, decreaseMemberIds: Id[]) => ({
  type: DepartmentTypes.DECREASE_DEPARTMENT_MEMBERS,
  data: { id, decreaseMemberIds },
});

/** Removes people from departments, and from every role that they have in any department. */
export const decreaseDepartmentsMembers = (list: Pick<DepartmentView, "id" | "member_ids">[]) => ({
  type: DepartmentTypes.DECREASE_DEPARTMENTS_MEMBERS,
  data: list,
});

export const receiveDepartmentChildren = (id: number, childIds: number[]) => ({
  type: DepartmentTypes.RECEIVE_DEPARTMENT_CHILDREN,
  data: { id, childIds },
});

export const receiveDepartmentsChildren = (idToChildIdsMap: Record<string, number[] | undefined>) => ({
  type: DepartmentTypes.RECEIVE_DEPARTMENTS_CHILDREN,
  data: { idToChildIdsMap },
});

export const removeDepartmentsChildren = (ids: number[]) => ({
  type: DepartmentTypes.REMOVE_DEPARTMENTS_CHILDREN,
  data: ids,
});

export const decreaseDepartmentChildren = (id: number, childIds: number[]) => ({
  type: DepartmentTypes.DECREASE_DEPARTMENT_CHILDREN,
  data: { id, childIds },
});

export const increaseDepartmentChildren = (id: number, childIds: number[]) => ({
  type: DepartmentTypes.INCREASE_DEPARTMENT_CHILDREN,
  data: { id, childIds },
});

export const receiveStaffMainDepartmentId = (userId: Id, departmentId: number | undefined) => ({
  type: DepartmentTypes.RECEIVE_STAFF_MAIN_DEPARTMENT_ID,
  data: { userId, departmentId },
});

export const receiveStaffsMainDepartmentId = (map: Record<Id, number | undefined>) => ({
  type: DepartmentTypes.RECEIVE_STAFFS_MAIN_DEPARTMENT_ID,
  data: map,
});

export const removeStaffsMainDepartmentId = (userIds: Id[]) => ({
  type: DepartmentTypes.REMOVE_STAFFS_MAIN_DEPARTMENT_ID,
  data: userIds,
});

export const receiveStaffDepartmentIds = (userId: Id, departmentIds: number[]) => ({
  type: DepartmentTypes.RECEIVE_STAFF_DEPARTMENT_IDS,
  data: { userId, departmentIds },
});

export const receiveStaffsDepartmentIds = (map: Record<Id, number[] | undefined>) => ({
  type: DepartmentTypes.RECEIVE_STAFFS_DEPARTMENT_IDS,
  data: map,
});

export const removeStaffsDepartmentIds = (userIds: Id[]) => ({
  type: DepartmentTypes.REMOVE_STAFFS_DEPARTMENT_IDS,
  data: userIds,
});

export const decreaseStaffsDepartments = (userIds: Id[], decreaseIdsSet: ReadonlySet<number>) => ({
  type: DepartmentTypes.DECREASE_STAFFS_DEPARTMENTS,
  data: { userIds, decreaseIdsSet },
});

export const increaseStaffsDepartmentIds = (userIds: Id[], increaseIds: number[]) => ({
  type: DepartmentTypes.INCREASE_STAFFS_DEPARTMENT_IDS,
  data: { userIds, increaseIds },
});

export const moveStaffsDepartment = (
  userIds: Id[],
  originDepartmentId: number,
  targetDepartmentId: number,
) => ({
  type: DepartmentTypes.MOVE_STAFFS_DEPARTMENT,
  data: { userIds, originDepartmentId, targetDepartmentId },
});

/** Sets whether the whole tree is loaded. */
export const receiveFullTreeLoaded = (fullTreeLoaded: boolean) => ({
  type: DepartmentTypes.RECEIVE_FULL_TREE_LOADED,
  data: { fullTreeLoaded },
});

type Creators = typeof import("./actions");

export type DepartmentsAction = ReturnType<Creators[keyof Creators]>;
