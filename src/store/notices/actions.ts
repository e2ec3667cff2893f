import { NoticeTypes } from "@/constants/actionTypes";
import type { Id } from "@/records/common";
import type { Notice, NoticeSendingItem } from "@/records/notices";

export const receivedNotices = (notices: Notice[]) => ({ type: NoticeTypes.RECEIVED_NOTICES, data: notices });

export const receivedNoticeUpdated = (notice: Notice) => ({
  type: NoticeTypes.RECEIVED_NOTICE_UPDATED,
  data: notice,
});

export const updateNotice = (notice: Partial<Notice> & Pick<Notice, "id">) => ({
  type: NoticeTypes.UPDATE_NOTICE,
  notice,
});

export const addSendings = (sendings: NoticeSendingItem[]) => ({
  type: NoticeTypes.ADD_SENDINGS,
  data: sendings,
});

export const updateSending = (sending: NoticeSendingItem) => ({
  type: NoticeTypes.UPDATE_SENDING,
  data: sending,
});

/** No reducer handles this action yet. */
export const deleteNoticeSendings = (sendingIds: number[]) => ({
  type: NoticeTypes.DELETE_NOTICE_SENDINGS,
  data: sendingIds,
});

export const deleteSending = (sendingIds: number[]) => ({
  type: NoticeTypes.DELETE_SENDING,
  data: sendingIds,
});

/** Reminder id → id of the sending that is shown with it. */
export const addNoticeIdMapingSendingId = (noticeIdMap: Record<string, number>) => ({
  type: NoticeTypes.ADD_NOTICEID_MAPING_SENDINGID,
  noticeIdMap,
});

export const updateNoticeIdMapingSendingId = (map: Record<string, number | null>) => ({
  type: NoticeTypes.UPDATE_NOTICEID_MAPING_SENDINGID,
  data: map,
});

export const removeNoticeIdMapingSendingId = (noticeIds: number[]) => ({
  type: NoticeTypes.REMOVE_NOTICEID_MAPING_SENDINGID,
  data: noticeIds,
});

export const receivedNoticeIdsInChannel = (channelId: Id, noticeIds: number[]) => ({
  type: NoticeTypes.RECEIVED_NOTICEIDS_IN_CHANNEL,
  data: { channelId, noticeIds },
});

export const addNoticeIdsInChannel = (channelId: Id, noticeIds: number[]) => ({
  type: NoticeTypes.ADD_NOTICEIDS_IN_CHANNEL,
  data: { channelId, noticeIds },
});

export const removeNoticeIdsInChannel = (channelId: Id, noticeIds: number[]) => ({
  type: NoticeTypes.REMOVE_NOTICEIDS_IN_CHANNEL,
  data: { channelId, noticeIds },
});

export const sortNoticeIdsInChannel = (channelId: Id) => ({
  type: NoticeTypes.SORT_NOTICEIDS_IN_CHANNEL,
  data: { channelId },
});

export const receivedNoticeIdsInEnterprise = (noticeIds: number[]) => ({
  type: NoticeTypes.RECEIVED_NOTICEIDS_IN_ENTERPRISE,
  noticeIds,
});

export const addNoticeIdsInEnterprise = (noticeIds: number[]) => ({
  type: NoticeTypes.ADD_NOTICEIDS_IN_ENTERPRISE,
  noticeIds,
});

export const removeNoticeIdsInEnterprise = (noticeIds: number[]) => ({
  type: NoticeTypes.REMOVE_NOTICEIDS_IN_ENTERPRISE,
  noticeIds,
});

export const sortNoticeIdsInEnterprise = () => ({ type: NoticeTypes.SORT_NOTICEIDS_IN_ENTERPRISE });

export const addUnconfirmedSendingIds = (sendingIds: number[]) => ({
  type: NoticeTypes.ADD_UNCONFIRMED_SEDNINGIDS,
  data: sendingIds,
});

export const removeUnconfirmedSendingIds = (sendingIds: number[]) => ({
  type: NoticeTypes.REMOVE_UNCONFIRMED_SEDNINGIDS,
  data: sendingIds,
});

/** Replaces the list with the same ids in a new order. */
export const sortUnconfirmedSendingIds = (sendingIds: number[]) => ({
  type: NoticeTypes.SORT_UNCONFIRMED_SEDNINGIDS,
  data: sendingIds,
});

export const receivedSendingidsFinishedInChannel = (channelId: Id, sendingIds: number[]) => ({
  type: NoticeTypes.RECEIVED_SENDINGIDS_FINISHED_IN_CHANNEL,
  data: { channelId, sendingIds },
});

export const addSendingIdsFinishedInChannel = (channelId: Id, sendingIds: number[]) => ({
  type: NoticeTypes.ADD_SENDINGIDS_FINISHED_IN_CHANNEL,
  data: { channelId, sendingIds },
});

export const sortSendingidsInChannel = (channelId: Id) => ({
  type: NoticeTypes.SORT_SENDINGIDS_IN_CHANNEL,
  data: { channelId },
});

export const receivedSendingIdsInEnterprise = (sendingIds: number[]) => ({
  type: NoticeTypes.RECEIVED_SENDINGIDS_IN_ENTERPRISE,
  sendingIds,
});

export const addSendingIdsFinishedInEnterprise = (sendingIds: number[]) => ({
  type: NoticeTypes.ADD_SENDINGIDS_FINISHED_IN_ENTERPRISE,
  sendingIds,
});

export const sortSendingIdsInEnterprise = () => ({ type: NoticeTypes.SORT_SENDINGIDS_IN_ENTERPRISE });

/** Sending id → number of receivers who have not confirmed it. */
export const addSendingIdMappingUnconfirmedCount = (unconfirmedMap: Record<string, number>) => ({
  type: NoticeTypes.ADD_SENDING_ID_MAPPING_UNCONFIRMED_COUNT,
  unconfirmedMap,
});

export const deUnconfirmedCount = (sendingId: number) => ({
  type: NoticeTypes.DE_UNCONFIRMED_COUNT,
  sendingId,
});

type Creators = typeof import("./actions");

export type NoticesAction = ReturnType<Creators[keyof Creators]>;
