/** Reminders and their send-outs. */
import type { Id, Ms } from "@/records/common";
import type { Notice, NoticeSendingItem, RepeatRule } from "@/records/notices";

import { data, nextNumber, tick } from "./data";
import { route } from "./http";
import { emit } from "./hub";
import { addPost } from "./posts";

const open = (sending: NoticeSendingItem) => ["Unsent", "Sent", "Delayed"].includes(sending.status);

const sendingsOf = (noticeId: number, userId: Id) =>
  [...data.sendings.values()].filter((s) => s.notice_id === noticeId && s.user_id === userId);

/** The reminder as the user sees it, with the own send-outs. */
export function noticeView(notice: Notice, userId: Id): Notice {
  const sendings = sendingsOf(notice.id, userId);
  return { ...notice, notice_sending: sendings.at(-1), notice_sendings: sendings.filter(open) };
}

type NewNotice = Partial<Notice> &
  Pick<Notice, "name" | "enterprise_id" | "channel_id" | "user_ids" | "creator_id" | "next_at">;

export function createNotice(values: NewNotice): Notice {
  const now = tick();
  const notice: Notice = {
    id: nextNumber("notices"),
    channel_name: data.channels.get(values.channel_id)?.name ?? "",
    comment: "",
    receivers: values.user_ids.map((range_id) => ({ range_type: "staff", range_id })),
    first_at: values.next_at,
    repeat_rule: { type: "" },
    status: "Running",
    create_at: now,
    update_at: now,
    ...values,
  };
  data.notices.set(notice.id, notice);
  return notice;
}

// --- Falling due ---

/** The first time after `after` that the rule names; 0 when there is none. Days beyond a month's end are its last. */
export function nextTime({ type, month, day = [], hour = [0], minute = [0] }: RepeatRule, after: Ms): Ms {
  if (!type) return 0;
  const start = new Date(after);
  for (let offset = 0; offset <= 366 * 2; offset++) {
    const date = new Date(
      start.getFullYear(),
      start.getMonth(),
      start.getDate() + offset,
      hour[0],
      minute[0],
    );
    if (date.getTime() <= after) continue;
    const monthEnd = new Date(date.getFullYear(), date.getMonth() + 1, 0).getDate();
    const inMonth = !month?.length || month.includes(date.getMonth() + 1);
    const onDay =
      type === "day" ||
      (type === "week"
        ? day.includes(date.getDay() + 1)
        : day.some((d) => Math.min(d, monthEnd) === date.getDate()));
    if (onDay && inMonth) return date.getTime();
  }
  return 0;
}

/** One send-out for each receiver; they share the occurrence's number. */
export function sendOut(notice: Notice, notice_at: Ms): NoticeSendingItem[] {
  const version = nextNumber("occurrences");
  return notice.user_ids.map((user_id) => {
    const id = nextNumber("sendings");
    const sending: NoticeSendingItem = {
      id,
      notice_id: notice.id,
      user_id,
      notice_at,
      status: "Sent",
      version,
    };
    data.sendings.set(id, sending);
    return sending;
  });
}

function announceDue(notice: Notice, sending: NoticeSendingItem): void {
  const { enterprise_id, channel_id } = notice;
  const target = { to: [sending.user_id], enterprise_id, channel_id };
  emit("notice_sending", target, { ...sending, notice: noticeView(notice, sending.user_id) }, { bare: true });
}

export function fire(notice: Notice): void {
  const sendings = sendOut(notice, notice.next_at || Date.now());
  const channel = data.channels.get(notice.channel_id);
  const props = { notice_sending: sendings[0] };
  if (channel) {
    addPost(channel, {
      user_id: notice.creator_id,
      type: "custom_notice_sending",
      message: notice.name,
      props,
    });
  }
  for (const sending of sendings) announceDue(notice, sending);

  const next = nextTime(notice.repeat_rule, Date.now());
  const over =
    next > (notice.expire_at ?? Infinity) || data.tasks.get(notice.channel_id)?.status === "Finished";
  Object.assign(notice, { next_at: over ? 0 : next, update_at: tick() });
  const { enterprise_id, channel_id } = notice;
  emit("notice_updated", { to: notice.user_ids, enterprise_id, channel_id }, (userId) => ({
    notice: noticeView(notice, userId),
    update_fields: ["next_at"],
  }));
}

function fireDue(): void {
  const now = Date.now();
  for (const notice of data.notices.values()) {
    if (notice.status === "Running" && notice.next_at && notice.next_at <= now) fire(notice);
  }
  for (const sending of data.sendings.values()) {
    if (sending.status !== "Delayed" || sending.notice_at > now) continue;
    sending.status = "Sent";
    const notice = data.notices.get(sending.notice_id);
    if (notice) announceDue(notice, sending);
  }
}

/** Looks for due reminders each second. Gives the function that stops it. */
export function startReminders(): () => void {
  const timer = setInterval(fireDue, 1000);
  return () => clearInterval(timer);
}

route("GET /notices/sendings/:id/unconfirmed/after/:n", ({ userId, params }) =>
  [...data.sendings.values()]
    .filter((s) => s.user_id === userId && open(s) && s.notice_at <= Date.now() && s.id > Number(params.id))
    .slice(0, Number(params.n))
    .flatMap((sending) => {
      const notice = data.notices.get(sending.notice_id);
      return notice ? [{ ...noticeView(notice, userId), notice_sending: sending }] : [];
    }),
);
