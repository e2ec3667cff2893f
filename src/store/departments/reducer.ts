import { DepartmentTypes, EnterpriseTypes, UserTypes } from "@/constants/actionTypes";
import type { ById, Id } from "@/records/common";
import type { DepartmentView } from "@/records/organisation";

import type { Action } from "../action";
import { getMinValueFromArray, removeArrayFromArray } from "../dataHelpers";
import { EMPTY, fillRecords } from "../fillRecords";
import {
  changeEntries,
  combineArray,
  combineMaps,
  decreaseArray,
  reduceNextState,
  removeMapByKeys,
} from "../reducerHelpers";
import type { DepartmentChanges } from "./actions";

export interface DepartmentsState {
  /** 0 until it is loaded. */
  rootDepartmentId: number;
  departments: ById<DepartmentView>;
  /** Department id → ordered ids of its sub-departments; no entry until they are loaded. */
  departmentToChildrenMappings: ById<number[]>;
  userIdDepartmentIdsMappings: ById<number[]>;
  userIdMainDepartmentIdMappings: ById<number>;
  fullTreeLoaded: boolean;
}

const initialState: DepartmentsState = {
  rootDepartmentId: 0,
  departments: {},
  departmentToChildrenMappings: {},
  userIdDepartmentIdsMappings: {},
  userIdMainDepartmentIdMappings: {},
  fullTreeLoaded: false,
};

export function reducer(state = initialState, action: Action): DepartmentsState {
  const next = (changes: Partial<DepartmentsState>) => reduceNextState({ ...state, ...changes }, state);
  const {
    departments,
    departmentToChildrenMappings: children,
    userIdDepartmentIdsMappings: departmentIds,
    userIdMainDepartmentIdMappings: mainIds,
  } = state;

  switch (action.type) {
    case DepartmentTypes.RECEIVE_ROOT_DEPARTMENT_ID:
      return next({ rootDepartmentId: action.data });
    case DepartmentTypes.RECEIVE_FULL_TREE_LOADED:
      return next({ fullTreeLoaded: action.data.fullTreeLoaded });

    case DepartmentTypes.RECEIVE_DEPARTMENTS:
      return next({ departments: combineMaps(departments, fillRecords(action.data, EMPTY.department)) });
    case DepartmentTypes.REMOVE_DEPARTMENTS:
      return next({ departments: removeMapByKeys(departments, action.data) });
    case DepartmentTypes.UPDATE_DEPARTMENT: {
      const { id, properties } = action.data;
      return next({
        departments: changeEntries(departments, [id], (known) => known && update(known, properties)),
      });
    }
    case DepartmentTypes.INCREASE_DEPARTMENT_MEMBERS: {
      const { id, increaseMemberIds } = action.data;
      return next({
        departments: changeEntries(
          departments,
          [id],
          (known) => known && addMembers(known, increaseMemberIds),
        ),
      });
    }
    case DepartmentTypes.DECREASE_DEPARTMENT_MEMBERS: {
      const { id, decreaseMemberIds } = action.data;
      return next({
        departments: changeEntries(
          departments,
          [id],
          (known) => known && removeMembers(known, decreaseMemberIds),
        ),
      });
    }
    case DepartmentTypes.DECREASE_DEPARTMENTS_MEMBERS:
      return next({ departments: removeStaffs(departments, action.data) });

    case DepartmentTypes.RECEIVE_DEPARTMENT_CHILDREN: {
      const { id, childIds } = action.data;
      return next({ departmentToChildrenMappings: combineMaps(children, childIds && { [id]: childIds }) });
    }
    case DepartmentTypes.RECEIVE_DEPARTMENTS_CHILDREN:
      return next({ departmentToChildrenMappings: combineMaps(children, action.data.idToChildIdsMap) });
    case DepartmentTypes.REMOVE_DEPARTMENTS_CHILDREN:
      return next({ departmentToChildrenMappings: removeMapByKeys(children, action.data) });
    case DepartmentTypes.DECREASE_DEPARTMENT_CHILDREN: {
      const { id, childIds } = action.data;
      return next({
        departmentToChildrenMappings: changeEntries(children, [id], (ids) =>
          removeArrayFromArray(ids, childIds),
        ),
      });
    }
    case DepartmentTypes.INCREASE_DEPARTMENT_CHILDREN: {
      const { id, childIds } = action.data;
      return next({
        departmentToChildrenMappings: changeEntries(children, [id], (ids) => combineArray(ids, childIds)),
      });
    }

    case DepartmentTypes.RECEIVE_STAFF_DEPARTMENT_IDS: {
      const { userId, departmentIds: received } = action.data;
      return next({
        userIdDepartmentIdsMappings: combineMaps(departmentIds, received && { [userId]: received }),
      });
    }
    case DepartmentTypes.RECEIVE_STAFFS_DEPARTMENT_IDS:
      return next({ userIdDepartmentIdsMappings: combineMaps(departmentIds, action.data) });
    case DepartmentTypes.REMOVE_STAFFS_DEPARTMENT_IDS:
      return next({ userIdDepartmentIdsMappings: removeMapByKeys(departmentIds, action.data) });
    case DepartmentTypes.INCREASE_STAFFS_DEPARTMENT_IDS: {
      const { userIds, increaseIds } = action.data;
      return next({
        userIdDepartmentIdsMappings: changeEntries(departmentIds, userIds, (ids) =>
          combineArray(ids, increaseIds),
        ),
      });
    }

    case DepartmentTypes.RECEIVE_STAFF_MAIN_DEPARTMENT_ID: {
      const { userId, departmentId } = action.data;
      return userId && departmentId
        ? next({ userIdMainDepartmentIdMappings: changeEntries(mainIds, [userId], () => departmentId) })
        : state;
    }
    case DepartmentTypes.RECEIVE_STAFFS_MAIN_DEPARTMENT_ID:
      return next({ userIdMainDepartmentIdMappings: combineMaps(mainIds, action.data) });
    case DepartmentTypes.REMOVE_STAFFS_MAIN_DEPARTMENT_ID:
      return next({ userIdMainDepartmentIdMappings: removeMapByKeys(mainIds, action.data) });

    case DepartmentTypes.DECREASE_STAFFS_DEPARTMENTS: {
      const { userIds, decreaseIdsSet } = action.data;
      const rest = changeEntries(departmentIds, userIds, (ids) => {
        if (!ids?.length) return ids;
        const remaining = decreaseArray(ids, decreaseIdsSet);
        return remaining.length ? remaining : undefined;
      });
      return next({
        userIdDepartmentIdsMappings: rest,
        userIdMainDepartmentIdMappings: changeEntries(mainIds, userIds, (mainId, userId) => {
          if (!mainId || !decreaseIdsSet.has(mainId)) return mainId;
          const remaining = rest[userId];
          return remaining?.length ? getMinValueFromArray(remaining) : undefined;
        }),
      });
    }
    case DepartmentTypes.MOVE_STAFFS_DEPARTMENT: {
      const { userIds, originDepartmentId, targetDepartmentId } = action.data;
      return next({
        userIdDepartmentIdsMappings: changeEntries(departmentIds, userIds, (ids) =>
          combineArray(removeArrayFromArray(ids, [originDepartmentId]), [targetDepartmentId]),
        ),
        userIdMainDepartmentIdMappings: changeEntries(mainIds, userIds, (mainId) =>
          mainId === originDepartmentId ? targetDepartmentId : mainId,
        ),
      });
    }

    case EnterpriseTypes.CHECKOUT_ENTERPRISE:
    case UserTypes.LOGOUT_SUCCESS:
      return initialState;
    default:
      return state;
  }
}

function update(department: DepartmentView, properties: DepartmentChanges): DepartmentView {
  const { roles_map, member_ids, ...others } = properties;
  if (!roles_map && !member_ids) return { ...department, ...others };

  const roles = { ...department.roles_map };
  for (const [role, userId] of Object.entries(roles_map ?? {})) {
    if (userId) roles[role as keyof typeof roles] = userId;
    else delete roles[role as keyof typeof roles];
  }
  const members = member_ids ?? department.member_ids ?? [];
  return {
    ...department,
    ...others,
    roles_map: roles,
    member_ids: members.filter((userId) => userId !== roles.Manager),
  };
}

const withMembers = (department: DepartmentView, member_ids: Id[]) =>
  member_ids === department.member_ids ? department : { ...department, member_ids };

function addMembers(department: DepartmentView, userIds: Id[]) {
  const { roles_map, member_ids } = department;
  const added = userIds.filter((userId) => userId !== roles_map?.Manager);
  return withMembers(department, combineArray(member_ids ?? [], added));
}

const removeMembers = (department: DepartmentView, userIds: Id[] | undefined) =>
  withMembers(department, removeArrayFromArray(department.member_ids, userIds));

function removeRoles(department: DepartmentView, userIds: ReadonlySet<Id>) {
  const roles = Object.entries(department.roles_map ?? {});
  const rest = roles.filter(([, userId]) => !userIds.has(userId));
  return rest.length === roles.length ? department : { ...department, roles_map: Object.fromEntries(rest) };
}

function removeStaffs(departments: ById<DepartmentView>, list: Pick<DepartmentView, "id" | "member_ids">[]) {
  const removed = new Set(list.flatMap(({ member_ids }) => member_ids));
  // A department can occur in the list more than once.
  const leavingIds: ById<Id[]> = {};
  for (const { id, member_ids } of list) leavingIds[id] = [...(leavingIds[id] ?? []), ...member_ids];
  return changeEntries(
    departments,
    Object.keys(departments),
    (known, id) => known && removeRoles(removeMembers(known, leavingIds[id]), removed),
  );
}
