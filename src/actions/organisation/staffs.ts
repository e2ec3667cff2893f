import type { StaffBody } from "@/client/routes/organisation";
import { StaffClient } from "@/client/routes/organisation";
import type { Id } from "@/records/common";
import type { StaffView } from "@/records/organisation";
import { arrToIdProfileRecord, sliceToLists } from "@/store/dataHelpers";
import { getCurrentEnterpriseId } from "@/store/enterprise/selectors";
import { receivedStaffsDetails } from "@/store/staffs/actions";
import { getCurrentStaff, getStaffListInfo } from "@/store/staffs/selectors";

import { ask, change, once, retryIfUnanswered, request } from "../request";

export const receivedStaffs = (enterpriseId: Id, staffs: StaffView[]) =>
  receivedStaffsDetails({ [enterpriseId]: arrToIdProfileRecord(staffs, ({ user_id }) => user_id) });

/** Of the current enterprise only those records are asked for that the store lacks, and it keeps them. */
const loadStaffs = (userIds: Id[], pageSize: number, wantedEnterpriseId?: Id) =>
  once(
    `staffs/${wantedEnterpriseId}/${userIds}`,
    request(async (dispatch, getState) => {
      const currentId = getCurrentEnterpriseId(getState());
      const enterpriseId = wantedEnterpriseId ?? currentId;
      const isCurrent = enterpriseId === currentId;
      const { staffList, staffNotInStore } = isCurrent
        ? getStaffListInfo(getState(), userIds)
        : { staffList: [], staffNotInStore: userIds };
      if (!enterpriseId || !staffNotInStore.length) return staffList;

      const loaded: StaffView[] = [];
      for (const ids of sliceToLists(staffNotInStore, pageSize))
        loaded.push(...(await StaffClient.loadStaffViews(enterpriseId, ids)));
      if (isCurrent) dispatch(receivedStaffs(enterpriseId, loaded));
      return [...staffList, ...loaded];
    }),
  );

/** The records of these members of the current enterprise; afterwards the store has them. */
export const loadStaffViewsIfNeed = (userIds: Id[]) => loadStaffs(userIds, Infinity);

/** The same for long lists, and for other enterprises, whose records the store does not keep. */
export const getStaffListByUserIds = (userIds: Id[], enterpriseId: Id) =>
  loadStaffs(userIds, 50, enterpriseId);

/** Asks the service also for those that the store has. */
export const reloadStaffViews = (userIds: Id[]) =>
  request(async (dispatch, getState) => {
    const enterpriseId = getCurrentEnterpriseId(getState());
    const staffs = await StaffClient.loadStaffViews(enterpriseId, userIds);
    dispatch(receivedStaffs(enterpriseId, staffs));
    return staffs;
  });

// What these change reaches the store through the service's events.

/** Invites a person with all that the record is to hold. */
export const createSingleStaff = (staff: StaffBody) =>
  ask((enterpriseId) => StaffClient.createSingleStaff(enterpriseId, staff));

/** `props` replaces all custom values; `full` sends the whole record. */
export const modifySingleStaff = (changes: Partial<StaffBody>, staffId: number, full = false) =>
  change(`staffs/${staffId}`, (enterpriseId) =>
    StaffClient.modifySingleStaff(enterpriseId, staffId, changes, full),
  );

export const dismissStaffs = (dismissal: Parameters<typeof StaffClient.dismissStaffs>[1]) =>
  ask((enterpriseId) => StaffClient.dismissStaffs(enterpriseId, dismissal));

export const batchImportStaffs = (enterpriseId: Id, body: object) =>
  ask(() => StaffClient.batchImportStaffs(enterpriseId, body));

export const autoCompleteUsers = (...search: Parameters<typeof StaffClient.autoCompleteUsers>) =>
  ask(() => StaffClient.autoCompleteUsers(...search));

/** `manual` is false when the default picture is restored. */
export const updateCurrentStaffAvatar = (imageId: Id, manual = true) =>
  retryIfUnanswered(
    request(async (_, getState) => {
      const staff = getCurrentStaff(getState());
      if (!staff) throw new Error("The user's own record is not loaded.");
      return StaffClient.updateCurrentStaffAvatar(staff.staff_id ?? staff.id, imageId, manual);
    }),
  );

/** The picture that the service draws for a member. */
export const getDefaultAvatar = (staffId: number) => ask(() => StaffClient.getDefaultAvatar(staffId));
