import { StaffTypes } from "@/constants/actionTypes";
import type { Id } from "@/records/common";
import type { StaffView } from "@/records/organisation";

/** Enterprise id → user id → the member's record. */
export type StaffProfiles = Record<Id, Record<Id, StaffView | undefined> | undefined>;

export const receivedStaffsDetails = (profiles: StaffProfiles) => ({
  type: StaffTypes.RECEIVED_STAFFS_DETAIL,
  data: profiles,
});

export const receivedModifiedPhone = (user: { user_id: Id; phone: string; role?: StaffView["role"] }) => ({
  type: StaffTypes.RECEIVED_MODIFIED_PHONE,
  data: user,
});

/** Marks the members as having left. Their records stay, so that the posts that they wrote still have an author. */
export const deleteStaffByUserIds = (userIds: Id[]) => ({
  type: StaffTypes.DELETE_STAFF_BY_USER_ID,
  data: { userIds, deleteAt: Date.now() },
});

export const removeStaffsByUserIds = (userIds: Id[]) => ({
  type: StaffTypes.REMOVE_STAFFS_BY_USER_IDS,
  userIds,
});

export const receivedFieldUpdate = (enterpriseId: Id, userId: Id, fields: Partial<StaffView>) => ({
  type: StaffTypes.RECEIVED_STAFF_FIELD_UPDATED,
  data: fields,
  enterpriseId,
  userId,
});

type Creators = typeof import("./actions");

export type StaffsAction = ReturnType<Creators[keyof Creators]>;
