import { createSelector } from "reselect";

import type { Id } from "@/records/common";
import type { StaffView } from "@/records/organisation";

import { arrToIdProfileRecord, getResultFromMapByIds } from "../dataHelpers";
import { getAdminIds, getCurrentEnterpriseId } from "../enterprise/selectors";
import { stableListOptions } from "../stableListOptions";
import type { RootState } from "../types";
import { getCurrentUserId } from "../users/selectors";

type Ids = Id[] | null | undefined;

const noStaffs: Record<Id, StaffView | undefined> = {};
const idsArgument = (_: RootState, userIds: Ids) => userIds;

/** The members by user id, including those who have left. */
export const getAllStaffs = (state: RootState, enterpriseId: Id) =>
  state.entities.staffs.profiles[enterpriseId];

export const getCurrentEnterpriseAllStaffs = (state: RootState) =>
  getAllStaffs(state, getCurrentEnterpriseId(state)) ?? noStaffs;

export const getStaffByUserId = (state: RootState, userId: Id) =>
  getCurrentEnterpriseAllStaffs(state)[userId];
export const getStaffById = getStaffByUserId;

export const getCurrentStaff = (state: RootState) => getStaffByUserId(state, getCurrentUserId(state));

export function getStaffListInfo(state: RootState, userIds: Ids) {
  const staffs = getCurrentEnterpriseAllStaffs(state);
  return {
    staffList: getResultFromMapByIds(staffs, userIds) ?? [],
    // Some records have no author, so an id can be empty.
    staffNotInStore: userIds?.filter((id) => id && !staffs[id]) ?? [],
  };
}

export const makeGetStaffsByUserIds = () =>
  createSelector(getCurrentEnterpriseAllStaffs, idsArgument, getResultFromMapByIds, stableListOptions);

/** The given members by user id. */
export const makeGetStaffs = () =>
  createSelector(makeGetStaffsByUserIds(), (staffs) =>
    arrToIdProfileRecord(staffs, ({ user_id }) => user_id),
  );

/** The administrators; null until they are loaded. */
export const getAdmins = createSelector(
  getCurrentEnterpriseAllStaffs,
  getAdminIds,
  getResultFromMapByIds,
  stableListOptions,
);
