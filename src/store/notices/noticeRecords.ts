import { Notices } from "@/constants/domain";
import type { ById, Ms } from "@/records/common";
import type { Notice, NoticeSendingItem } from "@/records/notices";

import { duplicateArray } from "../dataHelpers";

export const NOTICES = {
  Status: { RUNNING: "Running", FINISHED: "Finished", DELETED: "Deleted" },
  GET_NUMBER: 30,
} as const;

/** States of a reminder's sending to one receiver. */
export const { NoticeSending } = Notices;

/** How long before a task's begin or end a reminder is sent. The first entry means no reminder. */
export const NoticeTime = [
  { timeMinute: 0, text: "不提醒" },
  { timeMinute: 0, text: "0分钟" },
  { timeMinute: 15, text: "15分钟" },
  { timeMinute: 30, text: "30分钟" },
  { timeMinute: 60, text: "1小时" },
  { timeMinute: 1440, text: "1天" },
] as const;

export const NoticeMember = [
  { to_all: 0, text: "我" },
  { to_all: 1, text: "所有人" },
] as const;

/** Where a reminder's card is shown. */
export const ItemType = {
  SendingInPost: "SendingInPost",
  NoticeInPost: "NoticeInPost",
  SendingInPop: "SendingInPop",
  NoticeInList: "NoticeInList",
  SendingInList: "SendingInList",
} as const;

type SendingStatus = NoticeSendingItem["status"];

export const isUnconfirmedNoticeSending = (status: SendingStatus) => status in NoticeSending.Unconfirmed;

export const isFinishedNoticeSending = (status: SendingStatus) => status in NoticeSending.Finished;

/** A deleted sending counts as confirmed, because nobody has to answer it. */
export const getSendingSimpleStatus = ({ status }: Pick<NoticeSendingItem, "status">) =>
  isUnconfirmedNoticeSending(status) ? "unconfirmed" : "confirmed";

/** Returns when the reminder is due: the time of its open sending or, without one, its next time. */
export function getNoticeDisplayTime(notice: Notice, sending?: NoticeSendingItem): Ms {
  if (sending && isUnconfirmedNoticeSending(sending.status)) return sending.notice_at;
  return notice.next_at || notice.first_at;
}

interface NoticeContext {
  allSendings: ById<NoticeSendingItem>;
  allNotices: ById<Notice>;
  allNoticeIdMapingSendingId: Record<string, number | null | undefined>;
}

/** Returns the ids of the stored reminders, latest due time first. */
export function sortNoticeIds(noticeIds: readonly number[], context: NoticeContext) {
  const { allSendings, allNotices, allNoticeIdMapingSendingId } = context;
  const times = new Map<number, Ms>();
  for (const id of noticeIds) {
    const notice = allNotices[id];
    const sendingId = allNoticeIdMapingSendingId[id];
    if (notice) times.set(id, getNoticeDisplayTime(notice, sendingId ? allSendings[sendingId] : undefined));
  }
  return noticeIds.filter((id) => times.has(id)).sort((one, other) => times.get(other)! - times.get(one)!);
}

/** Returns the sending ids without duplicates, latest due time first. Sendings that are not stored come last. */
export function sortSendingIds(sendingIds: readonly number[], sendings: ById<NoticeSendingItem>) {
  const time = (id: number) => sendings[id]?.notice_at ?? 0;
  return duplicateArray(sendingIds).sort((one, other) => time(other) - time(one));
}

/** Returns the reminder's other open sendings, earliest due time first; null if there are none. */
export function sortCurrentNoticeIdUnconfirmedSending(
  noticeId: number,
  unconfirmedSendingIds: readonly number[],
  sendings: ById<NoticeSendingItem>,
  excludedId = 0,
) {
  const others = unconfirmedSendingIds
    .flatMap((id) => sendings[id] ?? [])
    .filter((sending) => sending.notice_id === noticeId && sending.id !== excludedId)
    .sort((one, other) => one.notice_at - other.notice_at);
  return others.length ? others : null;
}

/** Returns the reminder's sending with the latest due time, except for the excluded one; null if there is none. */
export function getRecentUnconfirmedSendingByNoticeId(
  noticeId: number,
  sendings: readonly NoticeSendingItem[] | null | undefined,
  excludedId?: number,
) {
  let recent: NoticeSendingItem | null = null;
  for (const sending of sendings ?? []) {
    if (sending.notice_id !== noticeId || sending.id === excludedId) continue;
    if (!recent || sending.notice_at > recent.notice_at) recent = sending;
  }
  return recent;
}
