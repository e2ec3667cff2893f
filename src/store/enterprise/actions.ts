import { EnterpriseTypes } from "@/constants/actionTypes";
import type { Id } from "@/records/common";
import type { EnterpriseInfo, EnterpriseSummary } from "@/records/organisation";

import { arrToIdBoolRecord } from "../dataHelpers";

export const receivedCurrentEnterprise = (enterprise: EnterpriseInfo) => ({
  type: EnterpriseTypes.RECEIVED_CURRENT_ENTERPRISE,
  data: enterprise,
});

export const updateEnterprise = (map: Record<Id, Partial<EnterpriseInfo> | undefined>) => ({
  type: EnterpriseTypes.UPDATE_ENTERPRISE,
  data: { map },
});

export const updateEnterpriseProps = (change: Pick<EnterpriseInfo, "id" | "props">) => ({
  type: EnterpriseTypes.UPDATE_ENTERPRISE_PROPS,
  data: change,
});

/** Switches to another enterprise. Every slice clears the data of the previous one. */
export const checkoutEnterprise = (enterpriseId: Id) => ({
  type: EnterpriseTypes.CHECKOUT_ENTERPRISE,
  data: enterpriseId,
});

export const addEnterprise = (enterprise: EnterpriseInfo) => ({
  type: EnterpriseTypes.ADD_ENTERPRISE,
  data: enterprise,
});

export const removeEnterprise = (enterpriseId: Id) => ({
  type: EnterpriseTypes.REMOVE_ENTERPRISE,
  data: enterpriseId,
});

export const receivedEnterpriseSummary = (summary: EnterpriseSummary) => ({
  type: EnterpriseTypes.RECEIVED_ENTERPRISE_SUMMARY,
  enterpriseSummary: summary,
});

export const receivedAdminIds = (userIds: Id[]) => ({
  type: EnterpriseTypes.RECEIVED_ADMIN_IDS,
  data: { ids: userIds },
});

export const addedAdminIds = (userIds: Id[]) => ({
  type: EnterpriseTypes.ADDED_ADMIN_IDS,
  data: { ids: userIds },
});

export const removedAdminIdList = (userIds: Id[]) => ({
  type: EnterpriseTypes.REMOVED_ADMIN_IDS,
  data: { idMap: arrToIdBoolRecord(userIds) },
});

export const receivedCurrentEnterpriseInvites = (inviteIdList: Id[]) => ({
  type: EnterpriseTypes.RECEIVED_CURRENT_ENTERPRISE_INVITES,
  inviteIdList,
});

export const appendCurrentEnterpriseInviteIdList = (inviteIdList: Id[]) => ({
  type: EnterpriseTypes.APPEND_CURRENT_ENTERPRISE_INVITE_IDS,
  inviteIdList,
});

export const removeCurrentEnterpriseInviteId = (inviteId: Id) => ({
  type: EnterpriseTypes.REMOVE_CURRENT_ENTERPRISE_INVITE_ID,
  inviteId,
});

type Creators = typeof import("./actions");

export type EnterpriseAction =
  | ReturnType<Creators[keyof Creators]>
  | { type: typeof EnterpriseTypes.RECEIVED_MY_ENTERPRISE_LIST; data: EnterpriseInfo[] | null }
  | { type: typeof EnterpriseTypes.RECEIVED_DINGTALK_INFO; data: Record<string, unknown> };
