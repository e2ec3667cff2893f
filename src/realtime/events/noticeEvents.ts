import { WebsocketEvents } from "@/constants/domain";
import type { Id } from "@/records/common";
import type { Notice, NoticeSendingItem } from "@/records/notices";
import type { Action } from "@/store/action";
import { getCurrentEnterpriseId } from "@/store/enterprise/selectors";
import * as actions from "@/store/notices/actions";
import {
  getRecentUnconfirmedSendingByNoticeId,
  isFinishedNoticeSending,
  isUnconfirmedNoticeSending,
  sortCurrentNoticeIdUnconfirmedSending,
} from "@/store/notices/noticeRecords";
import {
  getAllSendings,
  getMappingSendingIdByNoticeId,
  getNotice,
  getSendingById,
  getUnconfirmedCountBySendingId,
  getUnconfirmedSendingIds,
  getUnconfirmedSendings,
} from "@/store/notices/selectors";
import type { RootState } from "@/store/types";
import { getCurrentUserId } from "@/store/users/selectors";

import type { EventFamily, SyncEventResult, WebsocketMessage } from "../eventFamily";
import { applyChange, changes, inCurrentEnterprise } from "../eventFamily";

// A reminder ("notice") goes to several people; each delivery to one of them is a "sending". A reminder stays in the
// lists as long as one of its sendings waits for the user's answer.

const isReceiver = ({ user_ids }: Notice, state: RootState) => !!user_ids?.includes(getCurrentUserId(state));

/** Returns the reminder's sending that waits for the user's answer. If there are several, returns the one due last. */
const getWaitingSending = (state: RootState, noticeId: number, exceptId?: number) =>
  getRecentUnconfirmedSendingByNoticeId(noticeId, getUnconfirmedSendings(state), exceptId);

const showSending = (noticeId: number, sendingId: number | null) =>
  actions.updateNoticeIdMapingSendingId({ [noticeId]: sendingId });

const addToLists = (notice: Notice, state: RootState): Action[] => [
  actions.receivedNotices([notice]),
  actions.addNoticeIdsInChannel(notice.channel_id, [notice.id]),
  ...(notice.enterprise_id === getCurrentEnterpriseId(state)
    ? [actions.addNoticeIdsInEnterprise([notice.id]), actions.sortNoticeIdsInEnterprise()]
    : []),
  actions.sortNoticeIdsInChannel(notice.channel_id),
];

const removeFromLists = (channelId: Id, noticeId: number): Action[] => [
  actions.removeNoticeIdsInChannel(channelId, [noticeId]),
  actions.removeNoticeIdsInEnterprise([noticeId]),
];

const hideNotice = (channelId: Id, noticeId: number): Action[] => [
  ...removeFromLists(channelId, noticeId),
  actions.removeNoticeIdMapingSendingId([noticeId]),
];

const handleNoticeCreatedEvent = (
  { data: { notice } }: WebsocketMessage<{ notice: Notice }>,
  state: RootState,
): SyncEventResult => ({ actions: isReceiver(notice, state) ? addToLists(notice, state) : [] });

function handleNoticeUpdatedEvent(
  { data }: WebsocketMessage<{ notice: Notice }>,
  state: RootState,
): SyncEventResult {
  // The service may leave out the receivers if they stay the same.
  const { user_ids } = getNotice(state, data.notice.id) ?? {};
  const notice = { user_ids, ...data.notice };
  const { id, channel_id, next_at, notice_sending, status } = notice;
  const updates: Action[] = [actions.receivedNoticeUpdated(notice)];
  const isWaiting = !!getWaitingSending(state, id);
  if (!isWaiting && (status !== "Running" || !isReceiver(notice, state)))
    return { actions: [...updates, ...hideNotice(channel_id, id)] };
  if (notice_sending) updates.push(actions.addSendings([notice_sending]), showSending(id, notice_sending.id));
  // A one-time reminder that was already sent has no next time, and left the lists when the user answered.
  if (next_at || isWaiting) updates.push(...addToLists(notice, state));
  return { actions: updates };
}

function handleNoticeRemovedEvent(
  { data, event_date }: WebsocketMessage<{ noticeId: number; channelId: Id }>,
  state: RootState,
): SyncEventResult {
  const { noticeId: id, channelId } = data;
  const removal = actions.updateNotice({ id, delete_at: event_date, status: "Deleted" });
  return { actions: [removal, ...(getWaitingSending(state, id) ? [] : hideNotice(channelId, id))] };
}

/** Handles a reminder that is due, for the first time or again after a delay. */
function getNoticeSendingAction(
  { data }: WebsocketMessage<NoticeSendingItem & { notice: Notice }>,
  state: RootState,
): SyncEventResult {
  const { notice, ...sending } = data;
  const waiting = getWaitingSending(state, notice.id);
  const isShown = !waiting || waiting.notice_at > sending.notice_at;
  return {
    actions: [
      actions.receivedNotices([notice]),
      actions.addSendings([sending]),
      actions.addUnconfirmedSendingIds([sending.id]),
      ...(isShown ? [showSending(notice.id, sending.id)] : []),
    ],
  };
}

const addToFinished = (channelId: Id, sendingId: number): Action[] => [
  actions.addSendingIdsFinishedInChannel(channelId, [sendingId]),
  actions.addSendingIdsFinishedInEnterprise([sendingId]),
];

const sortLists = (channelId: Id): Action[] => [
  actions.sortNoticeIdsInChannel(channelId),
  actions.sortSendingidsInChannel(channelId),
];

type SendingsMessage = WebsocketMessage<{ notice_sendings: NoticeSendingItem[] }>;

/** Handles receivers who have answered or postponed their sendings while the user was away. */
const handleMissedSendings = ({ data }: SendingsMessage, state: RootState): SyncEventResult => ({
  actions: data.notice_sendings.flatMap((sending) => getSendingUpdates(sending, state)),
  recountedSendingIds: getCountedSendingIds(data.notice_sendings, state).map(String),
});

/** Counts the answers. For live events only: a count loaded since a missed event may already include it. */
const handleDealNoticeSendings = (message: SendingsMessage, state: RootState): SyncEventResult => ({
  actions: [
    ...handleMissedSendings(message, state).actions!,
    ...getCountedSendingIds(message.data.notice_sendings, state).map(actions.deUnconfirmedCount),
  ],
});

function getSendingUpdates(sending: NoticeSendingItem, state: RootState): Action[] {
  const { id, notice_id, user_id, status } = sending;
  const isFinished = isFinishedNoticeSending(status);
  const updates: Action[] = [actions.updateSending(sending)];
  if (user_id !== getCurrentUserId(state) || !(isFinished || status === "Delayed")) return updates;

  updates.push(actions.removeUnconfirmedSendingIds([id]));
  const notice = getNotice(state, notice_id);
  if (!notice) return updates;
  const { channel_id } = notice;
  if (isFinished) {
    const waiting = getWaitingSending(state, notice_id, id);
    updates.push(showSending(notice_id, waiting?.id ?? null));
    // A one-time reminder may have been given a new time since.
    const willRepeat = !!notice.repeat_rule?.type || notice.next_at > sending.notice_at;
    const isOver = !willRepeat || notice.status !== "Running" || !isReceiver(notice, state);
    if (isOver && !waiting) updates.push(...removeFromLists(channel_id, notice_id));
    updates.push(...addToFinished(channel_id, id));
  } else {
    const waitingIds = getUnconfirmedSendingIds(state);
    const others = sortCurrentNoticeIdUnconfirmedSending(notice_id, waitingIds, getAllSendings(state), id);
    if (others) updates.push(showSending(notice_id, others[0]!.id));
    updates.push(actions.sortNoticeIdsInEnterprise());
  }
  return [...updates, ...sortLists(channel_id)];
}

/** Returns the sendings whose stored number of people who have not answered is lowered by the given answers. */
function getCountedSendingIds(sendings: NoticeSendingItem[], state: RootState) {
  const ids = sendings.flatMap(({ id, notice_id, version, status }) => {
    if (!isFinishedNoticeSending(status)) return [];
    if (getSendingById(state, id)) return [id];
    return Object.values(getAllSendings(state)).flatMap((other) =>
      other?.notice_id === notice_id && other.version === version ? other.id : [],
    );
  });
  return ids.filter((id) => getUnconfirmedCountBySendingId(state, id) !== undefined);
}

/** Handles the user's answer to a reminder that is not yet due. */
function handlePretreatNoticeSending(
  { data: { notice_sending: sending } }: WebsocketMessage<{ notice_sending: NoticeSendingItem }>,
  state: RootState,
): SyncEventResult {
  const { id, notice_id } = sending;
  const notice = getNotice(state, notice_id);
  if (!notice) return {};
  const { channel_id, repeat_rule } = notice;
  const shownSending = getSendingById(state, getMappingSendingIdByNoticeId(state, notice_id) ?? 0);
  const isUnconfirmed = !!shownSending && isUnconfirmedNoticeSending(shownSending.status);
  return {
    actions: [
      actions.removeUnconfirmedSendingIds([id]),
      actions.addSendings([sending]),
      ...(!repeat_rule?.type
        ? removeFromLists(channel_id, notice_id)
        : isUnconfirmed
          ? []
          : [showSending(notice_id, id)]),
      ...addToFinished(channel_id, id),
      ...sortLists(channel_id),
    ],
  };
}

export const noticeEvents: EventFamily = {
  [WebsocketEvents.NOTICE_CREATED]: changes(handleNoticeCreatedEvent),
  [WebsocketEvents.NOTICE_UPDATED]: inCurrentEnterprise(handleNoticeUpdatedEvent),
  [WebsocketEvents.NOTICE_REMOVED]: changes(handleNoticeRemovedEvent),
  [WebsocketEvents.NOTICE_SENDING]: changes(getNoticeSendingAction),
  [WebsocketEvents.DEAL_NOTICE_SENDINGS]: {
    ...changes(handleMissedSendings),
    handle: (message) => applyChange(handleDealNoticeSendings, message),
  },
  [WebsocketEvents.PRETREAT_NOTICE_SENDING]: changes(handlePretreatNoticeSending),
  [WebsocketEvents.DELETE_NOTICE_SENDINGS]: changes<number[]>(({ data }) => ({
    actions: data.length ? [actions.removeUnconfirmedSendingIds(data)] : [],
  })),
};
