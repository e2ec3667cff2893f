import { ChannelTypes, EnterpriseTypes, GeneralTypes, NoticeTypes, UserTypes } from "@/constants/actionTypes";
import type { ById, Id } from "@/records/common";
import type { Notice, NoticeSendingItem } from "@/records/notices";

import type { Action } from "../action";
import {
  arrToIdProfileRecord,
  getNextProfilesByCheckFunc,
  isSameArray,
  removeArrayFromArray,
} from "../dataHelpers";
import { EMPTY, fillChanges, fillRecords } from "../fillRecords";
import {
  changeEntries,
  combineArray,
  combineMaps,
  prependArray,
  reduceNextState,
  removeMapByKeys,
  updateProfileMapByMap,
} from "../reducerHelpers";
import { sortNoticeIds, sortSendingIds } from "./noticeRecords";

export interface NoticesState {
  notices: ById<Notice>;
  sendings: ById<NoticeSendingItem>;
  /** The lists of reminders and of finished sendings are undefined or null until they are loaded. */
  noticeIdsInChannel: ById<number[]>;
  noticeIdsInEnterprise: number[] | null;
  /** Reminder id → id of the sending that is shown with it. */
  noticeIdMapingSendingId: Record<string, number | null | undefined>;
  /** The sendings in all enterprises that wait for the user's answer. The first one is shown as a pop-up. */
  unconfirmedSendingIds: number[];
  sendingIdsFinishedInChannel: ById<number[]>;
  sendingIdsFinishedInEnterprise: number[] | null;
  /** Sending id → number of receivers who have not confirmed it. */
  sendingIdMappingUnconfirmedCount: ById<number>;
}

const initialState: NoticesState = {
  notices: {},
  sendings: {},
  noticeIdsInChannel: {},
  noticeIdsInEnterprise: null,
  noticeIdMapingSendingId: {},
  unconfirmedSendingIds: [],
  sendingIdsFinishedInChannel: {},
  sendingIdsFinishedInEnterprise: null,
  sendingIdMappingUnconfirmedCount: {},
};

export function reducer(state = initialState, action: Action): NoticesState {
  const next = (changes: Partial<NoticesState>) => reduceNextState({ ...state, ...changes }, state);

  switch (action.type) {
    case NoticeTypes.RECEIVED_NOTICES:
      return next({
        notices: combineMaps(
          state.notices,
          // `fillChanges` does not add a missing `user_ids`: a reminder without this field has been removed.
          fillRecords(arrToIdProfileRecord(action.data, getId), EMPTY.notice, fillChanges),
        ),
      });
    case NoticeTypes.RECEIVED_NOTICE_UPDATED:
      return next({
        notices: { ...state.notices, [action.data.id]: fillChanges(action.data, EMPTY.notice) },
      });
    case NoticeTypes.UPDATE_NOTICE:
      return next({
        notices: updateProfileMapByMap(state.notices, {
          [action.notice.id]: fillChanges(action.notice, EMPTY.notice),
        }),
      });

    case NoticeTypes.ADD_SENDINGS:
      return next({ sendings: combineMaps(state.sendings, arrToIdProfileRecord(action.data, getId)) });
    case NoticeTypes.UPDATE_SENDING: {
      const sending = action.data;
      return state.sendings[sending.id]
        ? next({ sendings: { ...state.sendings, [sending.id]: sending } })
        : state;
    }
    case NoticeTypes.DELETE_SENDING:
      return next({ sendings: removeMapByKeys(state.sendings, action.data) });

    case NoticeTypes.RECEIVED_NOTICEIDS_IN_CHANNEL: {
      const { channelId, noticeIds } = action.data;
      return next({ noticeIdsInChannel: receiveIds(state.noticeIdsInChannel, channelId, noticeIds) });
    }
    case NoticeTypes.ADD_NOTICEIDS_IN_CHANNEL: {
      const { channelId, noticeIds } = action.data;
      return next({
        noticeIdsInChannel: changeEntries(state.noticeIdsInChannel, [channelId], (ids) =>
          combineArray(ids, noticeIds),
        ),
      });
    }
    case NoticeTypes.REMOVE_NOTICEIDS_IN_CHANNEL: {
      const { channelId, noticeIds } = action.data;
      return next({
        noticeIdsInChannel: changeEntries(state.noticeIdsInChannel, [channelId], (ids) =>
          removeArrayFromArray(ids, noticeIds),
        ),
      });
    }
    case NoticeTypes.SORT_NOTICEIDS_IN_CHANNEL:
      return next({
        noticeIdsInChannel: changeEntries(
          state.noticeIdsInChannel,
          [action.data.channelId],
          (ids) => ids && sortNotices(state, ids),
        ),
      });

    case NoticeTypes.RECEIVED_NOTICEIDS_IN_ENTERPRISE:
      if (!action.noticeIds) return state;
      return next({ noticeIdsInEnterprise: prependArray(state.noticeIdsInEnterprise, action.noticeIds) });
    case NoticeTypes.ADD_NOTICEIDS_IN_ENTERPRISE:
      if (!state.noticeIdsInEnterprise || !action.noticeIds) return state;
      return next({ noticeIdsInEnterprise: prependArray(state.noticeIdsInEnterprise, action.noticeIds) });
    case NoticeTypes.REMOVE_NOTICEIDS_IN_ENTERPRISE:
      return next({
        noticeIdsInEnterprise: removeArrayFromArray(state.noticeIdsInEnterprise, action.noticeIds),
      });
    case NoticeTypes.SORT_NOTICEIDS_IN_ENTERPRISE:
      return next({
        noticeIdsInEnterprise: state.noticeIdsInEnterprise && sortNotices(state, state.noticeIdsInEnterprise),
      });

    case NoticeTypes.ADD_NOTICEID_MAPING_SENDINGID:
      return next({
        noticeIdMapingSendingId: combineMaps(state.noticeIdMapingSendingId, action.noticeIdMap),
      });
    case NoticeTypes.UPDATE_NOTICEID_MAPING_SENDINGID:
      return next({ noticeIdMapingSendingId: combineMaps(state.noticeIdMapingSendingId, action.data) });
    case NoticeTypes.REMOVE_NOTICEID_MAPING_SENDINGID:
      return next({ noticeIdMapingSendingId: removeMapByKeys(state.noticeIdMapingSendingId, action.data) });

    case NoticeTypes.ADD_UNCONFIRMED_SEDNINGIDS:
      return next({
        unconfirmedSendingIds: sortSendings(state, combineArray(state.unconfirmedSendingIds, action.data)),
      });
    case NoticeTypes.REMOVE_UNCONFIRMED_SEDNINGIDS:
      return next({ unconfirmedSendingIds: removeArrayFromArray(state.unconfirmedSendingIds, action.data) });
    case NoticeTypes.SORT_UNCONFIRMED_SEDNINGIDS:
      return next({ unconfirmedSendingIds: action.data });

    case NoticeTypes.RECEIVED_SENDINGIDS_FINISHED_IN_CHANNEL: {
      const { channelId, sendingIds } = action.data;
      return next({
        sendingIdsFinishedInChannel: receiveIds(state.sendingIdsFinishedInChannel, channelId, sendingIds),
      });
    }
    case NoticeTypes.ADD_SENDINGIDS_FINISHED_IN_CHANNEL: {
      const { channelId, sendingIds } = action.data;
      return next({
        sendingIdsFinishedInChannel: changeEntries(state.sendingIdsFinishedInChannel, [channelId], (ids) =>
          combineArray(ids, sendingIds),
        ),
      });
    }
    case NoticeTypes.SORT_SENDINGIDS_IN_CHANNEL:
      return next({
        sendingIdsFinishedInChannel: changeEntries(
          state.sendingIdsFinishedInChannel,
          [action.data.channelId],
          (ids) => ids && sortSendings(state, ids),
        ),
      });

    case NoticeTypes.RECEIVED_SENDINGIDS_IN_ENTERPRISE:
      if (!action.sendingIds) return state;
      return next({
        sendingIdsFinishedInEnterprise: prependArray(state.sendingIdsFinishedInEnterprise, action.sendingIds),
      });
    case NoticeTypes.ADD_SENDINGIDS_FINISHED_IN_ENTERPRISE:
      if (!state.sendingIdsFinishedInEnterprise || !action.sendingIds) return state;
      return next({
        sendingIdsFinishedInEnterprise: prependArray(state.sendingIdsFinishedInEnterprise, action.sendingIds),
      });
    case NoticeTypes.SORT_SENDINGIDS_IN_ENTERPRISE:
      return next({
        sendingIdsFinishedInEnterprise:
          state.sendingIdsFinishedInEnterprise && sortSendings(state, state.sendingIdsFinishedInEnterprise),
      });

    case NoticeTypes.ADD_SENDING_ID_MAPPING_UNCONFIRMED_COUNT:
      return next({
        sendingIdMappingUnconfirmedCount: combineMaps(
          state.sendingIdMappingUnconfirmedCount,
          action.unconfirmedMap,
        ),
      });
    case NoticeTypes.DE_UNCONFIRMED_COUNT:
      return next({
        sendingIdMappingUnconfirmedCount: changeEntries(
          state.sendingIdMappingUnconfirmedCount,
          [action.sendingId],
          (count) => count && count - 1,
        ),
      });

    case ChannelTypes.DELETE_CHANNELS:
      return next(deleteChannels(state, action.channelIds, action.deletedChannelIdMap));
    case ChannelTypes.LEAVE_CHANNEL: {
      const channelId = action.data.id;
      return next({
        notices: withoutChannel(state, channelId),
        noticeIdsInChannel: removeMapByKeys(state.noticeIdsInChannel, [channelId]),
        sendingIdsFinishedInChannel: removeMapByKeys(state.sendingIdsFinishedInChannel, [channelId]),
        noticeIdsInEnterprise: removeArrayFromArray(
          state.noticeIdsInEnterprise,
          state.noticeIdsInEnterprise?.filter((id) => state.notices[id]?.channel_id === channelId),
        ),
      });
    }
    case GeneralTypes.CLEAR_VISITOR_DATA:
      return next({
        notices: withoutChannel(state, action.data.id),
        noticeIdsInChannel: removeMapByKeys(state.noticeIdsInChannel, [action.data.id]),
      });

    // Some sendings may have been answered on another device while the app was closed. The first connection loads those
    // that are still open.
    case UserTypes.LOGIN_SUCCESS:
      return state.unconfirmedSendingIds.length ? next({ unconfirmedSendingIds: [] }) : state;
    case EnterpriseTypes.CHECKOUT_ENTERPRISE: {
      const { notices, sendings, unconfirmedSendingIds } = state;
      return next({ ...initialState, notices, sendings, unconfirmedSendingIds });
    }
    case UserTypes.LOGOUT_SUCCESS:
      return initialState;
    default:
      return state;
  }
}

const getId = (record: { id: number }) => record.id;

const receiveIds = (map: ById<number[]>, key: Id, received: number[]) =>
  received ? changeEntries(map, [key], (ids) => combineArray(ids ?? [], received)) : map;

function sortNotices(state: NoticesState, ids: number[]) {
  const sorted = sortNoticeIds(ids, {
    allSendings: state.sendings,
    allNotices: state.notices,
    allNoticeIdMapingSendingId: state.noticeIdMapingSendingId,
  });
  return isSameArray(sorted, ids) ? ids : sorted;
}

function sortSendings(state: NoticesState, ids: number[]) {
  const sorted = sortSendingIds(ids, state.sendings);
  return isSameArray(sorted, ids) ? ids : sorted;
}

function deleteChannels(state: NoticesState, channelIds: Id[], isDeleted: Record<Id, true>) {
  const {
    nextProfiles: notices,
    deletedProfileIds: noticeIds,
    deletedProfileIdMap: isNoticeDeleted,
  } = getNextProfilesByCheckFunc(state.notices, (notice) => !!isDeleted[notice.channel_id]);
  const { nextProfiles: sendings, deletedProfileIds: sendingIds } = getNextProfilesByCheckFunc(
    state.sendings,
    (sending) => !!isNoticeDeleted?.[sending.notice_id],
  );
  return {
    notices: notices ?? state.notices,
    sendings: sendings ?? state.sendings,
    noticeIdsInChannel: removeMapByKeys(state.noticeIdsInChannel, channelIds),
    noticeIdsInEnterprise: removeArrayFromArray(state.noticeIdsInEnterprise, noticeIds),
    noticeIdMapingSendingId: removeMapByKeys(state.noticeIdMapingSendingId, noticeIds),
    unconfirmedSendingIds: removeArrayFromArray(state.unconfirmedSendingIds, sendingIds),
    sendingIdsFinishedInChannel: removeMapByKeys(state.sendingIdsFinishedInChannel, channelIds),
    sendingIdsFinishedInEnterprise: removeArrayFromArray(state.sendingIdsFinishedInEnterprise, sendingIds),
    sendingIdMappingUnconfirmedCount: removeMapByKeys(state.sendingIdMappingUnconfirmedCount, sendingIds),
  };
}

/** Removes the channel's reminders, except those that still wait for the user's answer: the pop-up shows them. */
function withoutChannel(state: NoticesState, channelId: Id) {
  const unconfirmedNoticeIds = new Set(
    state.unconfirmedSendingIds.map((id) => state.sendings[id]?.notice_id),
  );
  const { nextProfiles } = getNextProfilesByCheckFunc(
    state.notices,
    (notice) => notice.channel_id === channelId && !unconfirmedNoticeIds.has(notice.id),
    false,
  );
  return nextProfiles ?? state.notices;
}
