import { createSelector } from "reselect";

import type { ById, Id } from "@/records/common";
import type { Notice, NoticeSendingItem } from "@/records/notices";

import { getResultFromMapByIds, pickByIds } from "../dataHelpers";
import type { RootState } from "../types";
import type { NoticesState } from "./reducer";

/** A row of a reminder list. There is no row for an id whose reminder is not stored. */
export interface NoticeSendingPair {
  notice: Notice;
  sending?: NoticeSendingItem;
}

export const getAllNotices = (state: RootState) => state.entities.notices.notices;

export const getNotice = (state: RootState, noticeId: number) => getAllNotices(state)[noticeId];

export const getNotices = (state: RootState, noticeIds: readonly number[]) =>
  pickByIds(getAllNotices(state), noticeIds);

// The lists of reminders and of finished sendings are undefined or null until they are loaded.

export const getAllChannelsNoticeIds = (state: RootState) => state.entities.notices.noticeIdsInChannel;

export const getChannelNoticeIds = (state: RootState, channelId: Id) =>
  getAllChannelsNoticeIds(state)[channelId];

export const getChannelsNoticeIds = (state: RootState, channelIds: readonly Id[]) =>
  pickByIds(getAllChannelsNoticeIds(state), channelIds);

export const getNoticeIdsInEnterprise = (state: RootState) => state.entities.notices.noticeIdsInEnterprise;

export const getAllSendings = (state: RootState) => state.entities.notices.sendings;

export const getSendingById = (state: RootState, sendingId: number) => getAllSendings(state)[sendingId];

export const getAllNoticeIdMapingSendingId = (state: RootState) =>
  state.entities.notices.noticeIdMapingSendingId;

export const getMappingSendingIdByNoticeId = (state: RootState, noticeId: number) =>
  getAllNoticeIdMapingSendingId(state)[noticeId];

export const getUnconfirmedSendingIds = (state: RootState) => state.entities.notices.unconfirmedSendingIds;

export const getUnconfirmedSendings = createSelector(
  [getAllSendings, getUnconfirmedSendingIds],
  (sendings, ids) => ids.flatMap((id) => sendings[id] ?? []),
);

/** The sending in the reminder pop-up. Its reminder must be stored, or an empty pop-up would cover the app. */
export const getFirstSending = createSelector(
  [getUnconfirmedSendings, getAllNotices],
  (sendings, notices) => sendings.find((sending) => notices[sending.notice_id]) ?? null,
);

export const getSendingIdsFinishedInChannel = (state: RootState, channelId: Id) =>
  state.entities.notices.sendingIdsFinishedInChannel[channelId];

export const getSendingIdsFinishedInEnterprise = (state: RootState) =>
  state.entities.notices.sendingIdsFinishedInEnterprise;

type Ids = number[] | null | undefined;

const pairWithSending = (
  noticeIds: Ids,
  notices: ById<Notice>,
  sendings: ById<NoticeSendingItem>,
  sendingIds: NoticesState["noticeIdMapingSendingId"],
) =>
  noticeIds?.flatMap((id): NoticeSendingPair[] => {
    const notice = notices[id];
    const sendingId = sendingIds[id];
    return notice ? [{ notice, sending: sendingId ? sendings[sendingId] : undefined }] : [];
  });

export const getRunningSendingsInChannel = createSelector(
  [getChannelNoticeIds, getAllNotices, getAllSendings, getAllNoticeIdMapingSendingId],
  pairWithSending,
);

export const getRunningSendingsInEnterprise = createSelector(
  [getNoticeIdsInEnterprise, getAllNotices, getAllSendings, getAllNoticeIdMapingSendingId],
  pairWithSending,
);

const pairWithNotice = (sendingIds: Ids, sendings: ById<NoticeSendingItem>, notices: ById<Notice>) =>
  getResultFromMapByIds(sendings, sendingIds)?.flatMap((sending): NoticeSendingPair[] => {
    const notice = notices[sending.notice_id];
    return notice?.user_ids ? [{ notice, sending }] : [];
  });

export const getFinishedSendingsInChannel = createSelector(
  [getSendingIdsFinishedInChannel, getAllSendings, getAllNotices],
  pairWithNotice,
);

export const makeGetFinishedSendingsInEnterprise = () =>
  createSelector([getSendingIdsFinishedInEnterprise, getAllSendings, getAllNotices], pairWithNotice);

export const getFinishedSendingsInEnterprise = makeGetFinishedSendingsInEnterprise();

const getUnconfirmedCounts = (state: RootState) => state.entities.notices.sendingIdMappingUnconfirmedCount;

export const getUnconfirmedCountBySendingId = (state: RootState, sendingId: number) =>
  getUnconfirmedCounts(state)[sendingId];

/** The counts by sending id, without sendings that everybody has confirmed. */
export const getUnconfirmedCountsBySendingIds = (state: RootState, sendingIds: readonly number[]) =>
  pickByIds(getUnconfirmedCounts(state), sendingIds);
