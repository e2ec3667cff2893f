import { EnterpriseTypes, StaffTypes, UserTypes } from "@/constants/actionTypes";
import type { Id } from "@/records/common";
import type { StaffView } from "@/records/organisation";

import type { Action } from "../action";
import { EMPTY, fillChanges, fillRecord } from "../fillRecords";
import {
  changeEntries,
  combineMaps,
  reduceNextState,
  removeMapByKeys,
  updateProfileMapByMap,
} from "../reducerHelpers";
import type { StaffProfiles } from "./actions";

type Staffs = Record<Id, StaffView | undefined>;

export interface StaffsState {
  profiles: StaffProfiles;
}

const initialState: StaffsState = { profiles: {} };

export function reducer(state = initialState, action: Action): StaffsState {
  const { profiles } = state;
  const next = (changed: StaffProfiles) => reduceNextState({ profiles: changed }, state);

  switch (action.type) {
    case StaffTypes.RECEIVED_STAFFS_DETAIL:
      return next(receiveStaffs(profiles, action.data));
    case StaffTypes.RECEIVED_MODIFIED_PHONE: {
      const { user_id, phone } = action.data;
      const role = "role" in action.data && action.data.role;
      const change = { ...(phone && { phone }), ...(role && { role }) };
      return next(
        inEachEnterprise(profiles, (staffs) => updateProfileMapByMap(staffs, { [user_id]: change })),
      );
    }
    case StaffTypes.DELETE_STAFF_BY_USER_ID: {
      const deletedStaffs: Record<Id, Partial<StaffView>> = {};
      for (const userId of action.data.userIds) deletedStaffs[userId] = { delete_at: action.data.deleteAt };
      return next(inEachEnterprise(profiles, (staffs) => updateProfileMapByMap(staffs, deletedStaffs)));
    }
    case StaffTypes.REMOVE_STAFFS_BY_USER_IDS:
      return next(inEachEnterprise(profiles, (staffs) => removeMapByKeys(staffs, action.userIds)));
    case StaffTypes.RECEIVED_STAFF_FIELD_UPDATED: {
      const { enterpriseId, userId, data } = action;
      return next(
        changeEntries(
          profiles,
          [enterpriseId],
          (staffs) =>
            staffs &&
            changeEntries(staffs, [userId], (staff) => combineMaps(staff, fillChanges(data, EMPTY.staff))),
        ),
      );
    }
    case EnterpriseTypes.CHECKOUT_ENTERPRISE:
    case UserTypes.LOGOUT_SUCCESS:
      return initialState;
    default:
      return state;
  }
}

const inEachEnterprise = (profiles: StaffProfiles, change: (staffs: Staffs) => Staffs) =>
  reduceNextState(
    Object.fromEntries(Object.entries(profiles).map(([id, staffs]) => [id, staffs && change(staffs)])),
    profiles,
  );

/** Some routes return fewer fields than others, so a record never replaces one that has more fields. */
function receiveStaffs(profiles: StaffProfiles, received: StaffProfiles) {
  const changed: StaffProfiles = {};
  for (const [enterpriseId, staffs] of Object.entries(received ?? {})) {
    const known = profiles[enterpriseId] ?? {};
    const updatedStaffs: Staffs = {};
    for (const [userId, staff] of Object.entries(staffs ?? {})) {
      const filledStaff = staff && fillRecord(staff, EMPTY.staff);
      if (fieldCount(known[userId]) <= fieldCount(filledStaff)) updatedStaffs[userId] = filledStaff;
    }
    if (Object.keys(updatedStaffs).length) changed[enterpriseId] = { ...known, ...updatedStaffs };
  }
  return combineMaps(profiles, changed);
}

const fieldCount = (staff: StaffView | undefined) => (staff ? Object.keys(staff).length : 0);
