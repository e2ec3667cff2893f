import { Client1 } from "@/client/client1";
import { NoticeClient } from "@/client/routes/work";
import type { NoticeBody } from "@/client/routes/work";
import { isPermanentError } from "@/common/result";
import { WebsocketEvents } from "@/constants/domain";
import { Types } from "@/constants/posts";
import type { ById, Id, Ms } from "@/records/common";
import type { Notice, NoticeSendingItem } from "@/records/notices";
import type { Action } from "@/store/action";
import { batchActions } from "@/store/batchActions";
import { sliceToLists } from "@/store/dataHelpers";
import { getKnownServerTime } from "@/store/general/selectors";
import * as actions from "@/store/notices/actions";
import { isFinishedNoticeSending } from "@/store/notices/noticeRecords";
import { getAllNotices, getAllSendings, getUnconfirmedSendingIds } from "@/store/notices/selectors";
import { getCurrentUserId } from "@/store/users/selectors";

import { makeIdempotentCreator } from "../makeIdempotentCreator";
import { collectNewerEvents } from "../newerEvents";
import { ask, change, fetchUntilStable, removal, retryIfUnanswered, request, toResult } from "../request";

/** A reminder goes to several people; each delivery to one of them is a sending. */

// Most changes reach the store through events from the service.

export const createNotices = (channelId: Id, body: NoticeBody) =>
  request(async (dispatch, getState) => {
    const notice = await NoticeClient.createNotices(body);
    if (notice.user_ids?.includes(getCurrentUserId(getState()))) {
      dispatch(
        batchActions([
          actions.receivedNotices([notice]),
          actions.addNoticeIdsInChannel(channelId, [notice.id]),
        ]),
      );
    }
    return notice;
  });

/** Creates a reminder only once, however often the request is sent. */
export const makeNoticeCreator = (channelId: Id) =>
  makeIdempotentCreator<NoticeBody, Notice>({
    send: (body) => createNotices(channelId, body),
    loadNewest: () => ask(() => getNewestNotices(channelId)),
    isMade: (made, { name, next_at }, state) =>
      made.name === name && made.next_at === next_at && made.creator_id === getCurrentUserId(state),
    getKnown: getAllNotices,
    remove: ({ id }) => deleteNotice(id),
  });

/** Finds reminders by the messages about them, because the channel's list omits reminders that are only for others. */
async function getNewestNotices(channelId: Id) {
  const posts = await Client1.getPostsBefore(channelId, 0, 30);
  const ids = posts.flatMap(({ type, props }) => (type === Types.CustomNotice ? Number(props.id) : []));
  return ids.length ? NoticeClient.getNoticesByNoticeIds(ids) : [];
}

export const modifyNotice = (noticeId: number, body: NoticeBody) =>
  retryIfUnanswered(
    request(async (dispatch) => {
      const notice = await NoticeClient.modifyNotice(noticeId, body);
      dispatch(actions.receivedNoticeUpdated(notice));
      return notice;
    }),
  );

export const deleteNotice = (noticeId: number) => removal(() => NoticeClient.deleteNotice(noticeId));

/** "Finished" closes the reminder. */
export const updateNoticeStatus = (noticeId: number, status: Notice["status"]) =>
  change(`notices/${noticeId}`, () => NoticeClient.updateNoticeStatus(noticeId, status));

export const pretreatNoticeSending = (noticeId: number) =>
  ask(() => NoticeClient.pretreatNoticeSending(noticeId));

type Answer = "Confirmed" | "confirmed" | "ignored";

export const respondNotice = (sendingId: number, answer: Answer) =>
  answerSendings([sendingId], () => NoticeClient.respondNotice(sendingId, answer));

export const respondNotices = (sendingIds: number[], answer: Answer) =>
  answerSendings(sendingIds, () => NoticeClient.respondNotices(sendingIds, answer));

/** Postpones a sending by the given number of minutes. */
export const delayNotice = (sendingId: number, minutes: number) =>
  answerSendings([sendingId], () => NoticeClient.delayNotice(sendingId, minutes));

const answerSendings = (sendingIds: number[], send: () => Promise<unknown>) =>
  request(async (dispatch, getState) => {
    const known = getAllSendings(getState());
    const { error } = await toResult(send());
    // Even without a response, the request may have arrived.
    const isDone =
      !error || (!error.status_code && (await findAnswered(sendingIds, known)).length === sendingIds.length);
    // A sending whose answer the service always refuses would otherwise wait for the user forever.
    if (isDone || isPermanentError(error)) dispatch(actions.removeUnconfirmedSendingIds(sendingIds));
    if (!isDone) throw error;
    return true;
  });

/** Returns those sendings that have been answered, postponed or withdrawn since. */
async function findAnswered(sendingIds: number[], known: ById<NoticeSendingItem>) {
  const summaries = await NoticeClient.loadSendingSummary(sendingIds);
  return sendingIds.filter((id) => {
    const sending = summaries[id]?.sending;
    if (!sending) return false;
    const isOver = isFinishedNoticeSending(sending.status) || sending.status === "Deleted";
    return isOver || sending.notice_at > (known[id]?.notice_at ?? Infinity);
  });
}

// ---- lists; the cursor is the last id that the caller holds

export const loadNoticesInChannel = (channelId: Id, count: number, cursor = 0) =>
  request(async (dispatch, getState) => {
    const notices = await NoticeClient.getNoticesInChannel(channelId, count, cursor);
    dispatch(
      receiveNoticePage(notices, getKnownServerTime(getState()), (ids) => [
        actions.receivedNoticeIdsInChannel(channelId, ids),
        actions.sortNoticeIdsInChannel(channelId),
      ]),
    );
    return notices;
  });

export const loadNoticesInEnterprise = (enterpriseId: Id, count: number, cursor = 0) =>
  request(async (dispatch, getState) => {
    const notices = await NoticeClient.getNoticesInEnterprise(enterpriseId, count, cursor);
    dispatch(
      receiveNoticePage(notices, getKnownServerTime(getState()), (ids) => [
        actions.receivedNoticeIdsInEnterprise(ids),
        actions.sortNoticeIdsInEnterprise(),
      ]),
    );
    return notices;
  });

/** Stores reminders. Each one shows its latest sending; unanswered sendings that are due wait for the user. */
function receiveNoticePage(notices: Notice[], now: Ms, toListActions: (noticeIds: number[]) => Action[]) {
  const sendings = notices.flatMap(({ notice_sending }) => notice_sending ?? []);
  const unanswered = notices.flatMap(({ notice_sendings }) => notice_sendings ?? []);
  const latestSendings = new Map(sendings.map((sending) => [sending.notice_id, sending]));
  for (const sending of unanswered) {
    const known = latestSendings.get(sending.notice_id);
    if (!known || known.notice_at < sending.notice_at) latestSendings.set(sending.notice_id, sending);
  }
  return batchActions([
    actions.receivedNotices(notices),
    actions.addSendings([...sendings, ...unanswered]),
    mapNoticesToSendings([...latestSendings.values()]),
    ...toListActions(notices.map(({ id }) => id)),
    actions.addUnconfirmedSendingIds(
      unanswered.filter(({ notice_at }) => notice_at <= now).map(({ id }) => id),
    ),
  ]);
}

const mapNoticesToSendings = (sendings: NoticeSendingItem[]) =>
  actions.addNoticeIdMapingSendingId(
    Object.fromEntries(sendings.map(({ notice_id, id }) => [notice_id, id])),
  );

export const loadFinishedSendingsInChannel = (channelId: Id, count: number, cursor = 0) =>
  request(async (dispatch) => {
    const sendings = await NoticeClient.getFinishedSendingsInChannel(channelId, count, cursor);
    const ids = sendings.map(({ id }) => id);
    dispatch(
      batchActions([
        actions.addSendings(sendings),
        actions.receivedSendingidsFinishedInChannel(channelId, ids),
        actions.sortSendingidsInChannel(channelId),
      ]),
    );
    return sendings;
  });

export const loadFinishedSendingsInEnterprise = (enterpriseId: Id, count: number, cursor = 0) =>
  request(async (dispatch) => {
    const sendings = await NoticeClient.getFinishedSendingsInEnterprise(enterpriseId, count, cursor);
    dispatch(
      batchActions([
        actions.addSendings(sendings),
        actions.receivedSendingIdsInEnterprise(sendings.map(({ id }) => id)),
        actions.sortSendingIdsInEnterprise(),
      ]),
    );
    return sendings;
  });

export const getNoticesLimitNextAt = (first: number, second: number) =>
  ask((enterpriseId) => NoticeClient.getNoticesLimitNextAt(enterpriseId, first, second));

export const getNoticesLimitNoticeAt = (first: number, second: number) =>
  ask((enterpriseId) => NoticeClient.getNoticesLimitNoticeAt(enterpriseId, first, second));

// ---- reminders in messages and in the pop-up

/** Loads all these reminders or none: when one request fails, the responses to the others are dropped. */
export const loadNoticeByNoticeIds = (noticeIds: number[]) =>
  request(async (dispatch) => {
    const notices: Notice[] = [];
    for (const ids of sliceToLists(noticeIds))
      notices.push(...(await NoticeClient.getNoticesByNoticeIds(ids)));
    if (notices.length) dispatch(batchActions(receiveNotices(notices)));
    return notices;
  });

const isAnswer = (event: unknown) =>
  (event as { event: string }).event === WebsocketEvents.DEAL_NOTICE_SENDINGS;

/** Loads sendings, each with the number of people who have not answered that occurrence of the reminder. */
export const loadSendingSummary = (sendingIds: number[]) =>
  request(async (dispatch) => {
    const newer = collectNewerEvents();
    // The response may not include an answer that has arrived meanwhile.
    const summaries = await fetchUntilStable(
      () => newer.getEvents().filter(isAnswer).length,
      () => NoticeClient.loadSendingSummary(sendingIds),
    ).finally(newer.stop);
    const entries = Object.values(summaries).flatMap((entry) => entry ?? []);
    dispatch(
      batchActions([
        actions.receivedNotices(entries.map(({ notice }) => notice)),
        actions.addSendings(entries.map(({ sending }) => sending)),
        actions.addSendingIdMappingUnconfirmedCount(
          Object.fromEntries(
            entries.map(({ sending, unconfirmed_count = 0 }) => [sending.id, unconfirmed_count]),
          ),
        ),
      ]),
    );
    return summaries;
  });

export const loadSendingReceiverInfo = (sendingId: number) =>
  ask(() => NoticeClient.loadSendingReceiverInfo(sendingId));

/** Adds the reminders of unanswered sendings after the given one to `notices`; pages before a failed one stay. */
async function collectUnconfirmed(notices: Notice[], afterSendingId: number, pageSize: number) {
  let after: number | undefined = afterSendingId;
  while (after !== undefined) {
    const page: Notice[] = await NoticeClient.synchronousRunningSendingNotice(after, pageSize);
    notices.push(...page);
    after = page.length < pageSize ? undefined : page.at(-1)?.notice_sending?.id;
  }
}

/** Returns as many reminders as could be loaded, without storing them. */
export async function asyncUnconfirmedSendingNotices(afterSendingId: number, pageSize: number) {
  const notices: Notice[] = [];
  await toResult(collectUnconfirmed(notices, afterSendingId, pageSize));
  return notices;
}

/**
 * Stores the reminders of all pages, or nothing when a page fails. With `onlyChanged`, sendings that are already in the
 * store are left out unless they have changed: the user may be answering them, or may have postponed them. The store
 * keeps these reminders when the enterprise is switched.
 */
export const loadUnconfirmedSendingNotices = (
  afterSendingId: number,
  pageSize: number,
  onlyChanged = false,
) =>
  request(async (dispatch, getState) => {
    const known = onlyChanged ? getAllSendings(getState()) : {};
    const loaded: Notice[] = [];
    await collectUnconfirmed(loaded, afterSendingId, pageSize);
    const notices = loaded.filter(({ notice_sending: sending }) => {
      const stored = sending && known[sending.id];
      return !stored || stored.status !== sending.status || stored.notice_at !== sending.notice_at;
    });
    const sendingIds = notices.flatMap(({ notice_sending }) => notice_sending?.id ?? []);
    if (notices.length) {
      dispatch(batchActions([...receiveNotices(notices), actions.addUnconfirmedSendingIds(sendingIds)]));
    }
    // A sending that is missing in the response was answered on another device, or the user can't read its reminder now.
    const loadedIds = new Set(loaded.map(({ notice_sending }) => notice_sending?.id));
    const missingIds = getUnconfirmedSendingIds(getState()).filter((id) => !loadedIds.has(id));
    if (missingIds.length) {
      const answeredIds = await findAnswered(missingIds, getAllSendings(getState()));
      dispatch(actions.removeUnconfirmedSendingIds(answeredIds));
    }
    return true;
  }, getCurrentUserId);

function receiveNotices(notices: Notice[]): Action[] {
  const sendings = notices.flatMap(({ notice_sending }) => notice_sending ?? []);
  return [actions.receivedNotices(notices), actions.addSendings(sendings), mapNoticesToSendings(sendings)];
}
