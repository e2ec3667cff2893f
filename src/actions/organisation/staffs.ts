import type { StaffBody } from "@/client/routes/organisation";
import { StaffClient } from "@/client/routes/organisation";
import { hasFinalResult, type Result } from "@/common/result";
import type { Id } from "@/records/common";
import type { StaffView } from "@/records/organisation";
import { arrToIdProfileRecord, sliceToLists } from "@/store/dataHelpers";
import { getCurrentEnterpriseId } from "@/store/enterprise/selectors";
import { receivedStaffsDetails } from "@/store/staffs/actions";
import { getCurrentStaff, getStaffListInfo } from "@/store/staffs/selectors";
import type { Thunk } from "@/store/types";

import { ask, change, once, retryIfUnanswered, request } from "../request";
import { retryUntilDone } from "../retryUntilDone";

export const receivedStaffs = (enterpriseId: Id, staffs: StaffView[]) =>
  receivedStaffsDetails({ [enterpriseId]: arrToIdProfileRecord(staffs, ({ user_id }) => user_id) });

/** Loads staff records. Of the current enterprise, only missing records are requested, and then stored. */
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

/**
 * Loads the staff records of these members of the current enterprise into the store, unless they are there. A failed
 * request is also retried in the background: most screens show their other data meanwhile, and ask for names only once.
 */
export const loadStaffViewsIfNeed =
  (userIds: Id[]): Thunk<Promise<Result<StaffView[]>>> =>
  async (dispatch) => {
    const load = loadStaffs(userIds, Infinity);
    const result = await dispatch(load);
    if (!hasFinalResult(result) && !result.error?.isOutdated)
      void dispatch(retryUntilDone(load, `staffs/${userIds}`));
    return result;
  };

/** Like `loadStaffViewsIfNeed`, but for long lists, and for other enterprises, whose records are not stored. */
export const getStaffListByUserIds = (userIds: Id[], enterpriseId: Id) =>
  loadStaffs(userIds, 50, enterpriseId);

/** Loads staff records again, even if the store has them. */
export const reloadStaffViews = (userIds: Id[]) =>
  request(async (dispatch, getState) => {
    const enterpriseId = getCurrentEnterpriseId(getState());
    const staffs = await StaffClient.loadStaffViews(enterpriseId, userIds);
    dispatch(receivedStaffs(enterpriseId, staffs));
    return staffs;
  });

// These changes reach the store through events from the service.

/** Invites a person, with all values of the new staff record. */
export const createSingleStaff = (staff: StaffBody) =>
  ask((enterpriseId) => StaffClient.createSingleStaff(enterpriseId, staff));

/** Changes a staff record. `props` replaces all custom values; `full` means that `changes` is the whole record. */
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

/** Loads the default picture that the service draws for a member. */
export const getDefaultAvatar = (staffId: number) => ask(() => StaffClient.getDefaultAvatar(staffId));
