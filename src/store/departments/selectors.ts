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

/** 0 until it is known. */
export const getRootDepartmentId = (state: RootState) => slice(state).rootDepartmentId;
export const getFullTreeLoaded = (state: RootState) => slice(state).fullTreeLoaded;

export const getAllDepartments = (state: RootState) => slice(state).departments;
export const getDepartments = (state: RootState, departmentIds: readonly number[]) =>
  pickByIds(getAllDepartments(state), departmentIds);
export const getDepartmentViewById = (state: RootState, departmentId: number) =>
  getAllDepartments(state)[departmentId];

// Neither the departments below another one nor those of a person are there until they are loaded.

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

/** The manager is not among them. */
export const makeGetDepartmentMembersById = () =>
  createSelector(
    getCurrentEnterpriseAllStaffs,
    (state: RootState, departmentId: number) => getDepartmentViewById(state, departmentId)?.member_ids,
    getResultFromMapByIds,
    stableListOptions,
  );

/**
 * The way from the root down to the department; empty when a part of it is missing. Records that were loaded at
 * different times can name each other as parents.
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

/** Null when the department itself is missing. */
export const getDepartmentAncestorNav = createSelector(
  getAllDepartments,
  idArgument,
  (departments, id) => (departments[id] ? getDepartmentPath(departments, id) : null),
  stableListOptions,
);

/** Those that the store has of a person's departments, and the ids of the others; neither when it has none. */
export const makeGetDepartmentsByUserId = () =>
  createSelector(
    createSelector(getAllDepartments, getStaffDepartmentIds, getResultFromMapByIds, stableListOptions),
    createSelector(
      getAllDepartments,
      getStaffDepartmentIds,
      (departments, ids) => ids?.filter((id) => !departments[id]),
      stableListOptions,
    ),
    (userDepartments, missingIds): { userDepartments?: DepartmentView[]; missingIds?: number[] } =>
      userDepartments?.length ? { userDepartments, missingIds } : {},
  );

/** The same for the ways from the root to each of them, by department id. */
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

/** A person's departments, each with the names on the way to it; null when no way is complete. */
export const makeGetDepartmentFullNameByUserId = () =>
  createSelector(makeGetDepartmentFullPathsByUserId(), ({ fullPaths }) =>
    fullPaths
      ? // An object's numeric keys come in ascending order.
        Object.values(fullPaths).map((path) => ({
          ...path.at(-1)!,
          fullName: getDepartmentFullName(path),
        }))
      : null,
  );

/** Full name by department id, as far as the store has the tree from its root down. */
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

/** The same as a list, each department before those below it. Parts of the tree without their root begin it anew. */
export const getDepartmentFullPathList = createSelector(
  getAllDepartments,
  getAllDepartmentToChildrenMappings,
  (idMap, idToChildIdsMap) => {
    const list: { id: number; fullName: string }[] = [];
    computeDepartmentPathList(list, constructTreeStruct({ idMap, idToChildIdsMap }));
    return list;
  },
);

/** The departments right below one, and all departments and people of its branch. */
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
