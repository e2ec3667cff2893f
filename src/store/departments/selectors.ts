import { createSelector } from "reselect";

import { constructTreeStruct } from "@/common/trees";
import {
  buildDepartmentFullPaths,
  calculateDepartmentInfo,
  computeDepartmentPathList,
  getDepartmentFullName,
} from "@/domain/departmentTree";
import type { Id } from "@/records/common";
import type { DepartmentView } from "@/records/organisation";

import { getResultFromMapByIds, pickByIds } from "../dataHelpers";
import { stableListOptions } from "../stableListOptions";
import { getCurrentEnterpriseAllStaffs } from "../staffs/selectors";
import type { RootState } from "../types";

type Departments = Record<string, DepartmentView | undefined>;

const slice = (state: RootState) => state.entities.departments;
const idArgument = (_: RootState, departmentId: number) => departmentId;

/** 0 until it is loaded. */
export const getRootDepartmentId = (state: RootState) => slice(state).rootDepartmentId;
export const getFullTreeLoaded = (state: RootState) => slice(state).fullTreeLoaded;

export const getAllDepartments = (state: RootState) => slice(state).departments;
export const getDepartments = (state: RootState, departmentIds: readonly number[]) =>
  pickByIds(getAllDepartments(state), departmentIds);
export const getDepartmentViewById = (state: RootState, departmentId: number) =>
  getAllDepartments(state)[departmentId];

// The sub-departments of a department and the departments of a person are undefined until they are loaded.

export const getAllDepartmentToChildrenMappings = (state: RootState) =>
  slice(state).departmentToChildrenMappings;
export const getDepartmentToChildrenMappingsByDepartmentId = (state: RootState, departmentId: number) =>
  getAllDepartmentToChildrenMappings(state)[departmentId];

export const getStaffDepartmentIds = (state: RootState, userId: Id) =>
  slice(state).userIdDepartmentIdsMappings[userId];
export const getMainDepartmentId = (state: RootState, userId: Id) =>
  slice(state).userIdMainDepartmentIdMappings[userId];

export const makeGetDepartmentChildrenById = () =>
  createSelector(
    getAllDepartments,
    getDepartmentToChildrenMappingsByDepartmentId,
    getResultFromMapByIds,
    stableListOptions,
  );

/** The members of a department, without its manager. */
export const makeGetDepartmentMembersById = () =>
  createSelector(
    getCurrentEnterpriseAllStaffs,
    (state: RootState, departmentId: number) => getDepartmentViewById(state, departmentId)?.member_ids,
    getResultFromMapByIds,
    stableListOptions,
  );

/**
 * Returns the departments from the root down to the given one; an empty list if one of them is missing or the path is a
 * cycle. A cycle is possible because records that were loaded at different times can name each other as parents.
 */
export function getDepartmentPath(departments: Departments, departmentId: number) {
  const path: DepartmentView[] = [];
  for (let id = departmentId; id; id = path[0]!.parent_id) {
    const department = departments[id];
    if (!department || path.includes(department)) return [];
    path.unshift(department);
  }
  return path;
}

/** The departments from the root down to the given one; null if that one is missing. */
export const getDepartmentAncestorNav = createSelector(
  getAllDepartments,
  idArgument,
  (departments, id) => (departments[id] ? getDepartmentPath(departments, id) : null),
  stableListOptions,
);

/** A person's stored departments, and the ids of those without a complete path; `{}` if none is stored. */
export const makeGetDepartmentsByUserId = () =>
  createSelector(
    createSelector(getAllDepartments, getStaffDepartmentIds, getResultFromMapByIds, stableListOptions),
    createSelector(
      getAllDepartments,
      getStaffDepartmentIds,
      (departments, ids) => ids?.filter((id) => !getDepartmentPath(departments, id).length),
      stableListOptions,
    ),
    (userDepartments, missingIds): { userDepartments?: DepartmentView[]; missingIds?: number[] } =>
      userDepartments?.length ? { userDepartments, missingIds } : {},
  );

/**
 * The complete paths from the root to a person's departments, by department id, and the ids of the departments without
 * such a path; `{}` if no path is complete.
 */
export const makeGetDepartmentFullPathsByUserId = () =>
  createSelector(
    getAllDepartments,
    getStaffDepartmentIds,
    (departments, ids = []): { fullPaths?: Record<string, DepartmentView[]>; missingIds?: number[] } => {
      const paths = ids.map((id) => [id, getDepartmentPath(departments, id)] as const);
      const known = paths.filter(([, path]) => path.length);
      if (!known.length) return {};
      return {
        fullPaths: Object.fromEntries(known),
        missingIds: paths.flatMap(([id, path]) => (path.length ? [] : id)),
      };
    },
  );

/** A person's departments with their full names; null if there is no complete path to any of them. */
export const makeGetDepartmentFullNameByUserId = () =>
  createSelector(makeGetDepartmentFullPathsByUserId(), ({ fullPaths }) =>
    fullPaths
      ? // `Object.values` follows the ascending order of numeric keys.
        Object.values(fullPaths).map((path) => ({
          ...path.at(-1)!,
          fullName: getDepartmentFullName(path),
        }))
      : null,
  );

/** The full names by department id, for the part of the tree that is stored from the root down. */
export const getAllDepartmentFullNames = createSelector(
  getAllDepartments,
  getAllDepartmentToChildrenMappings,
  getRootDepartmentId,
  (departments, childIds, rootId) => {
    const names: Record<string, string> = {};
    buildDepartmentFullPaths(names, departments, childIds, rootId);
    return names;
  },
);

/** The full names as a list, each department before its sub-departments. Includes subtrees whose parent is missing. */
export const getDepartmentFullPathList = createSelector(
  getAllDepartments,
  getAllDepartmentToChildrenMappings,
  (idMap, idToChildIdsMap) => {
    const list: { id: number; fullName: string }[] = [];
    computeDepartmentPathList(list, constructTreeStruct({ idMap, idToChildIdsMap }));
    return list;
  },
);

/** The direct sub-departments of a department, and all departments and members of its subtree. */
export const makeGetDepartmentCalculationInfo = () =>
  createSelector(
    getAllDepartments,
    getAllDepartmentToChildrenMappings,
    idArgument,
    (departments, childIds, id) => {
      const ancestorDepartmentIds = new Set<number>();
      const ancestorMemberIds = new Set<Id>();
      calculateDepartmentInfo(ancestorDepartmentIds, ancestorMemberIds, departments, childIds, id);
      return { topDepartmentIds: childIds[id], ancestorDepartmentIds, ancestorMemberIds };
    },
  );
