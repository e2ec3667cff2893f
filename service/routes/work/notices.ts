/** Reminders and their sendings. */
import { z } from "zod";

import type { Id, Ms } from "../../../src/records/common";
import type { NoticeSendingItem, RepeatRule } from "../../../src/records/notices";
import { ownWork, readableChannel, sees } from "../../core/access";
import { before, data, isStaff, nextNumber, tick, type NoticeRow } from "../../core/data";
import { fail, route } from "../../core/http";
import { emit } from "../../core/hub";
import { addPost, recall } from "../../core/posts";
import { numbers, time } from "../../core/shapes";
import { branchOf, peopleOf } from "../organisation/departments";

const isOpen = (sending: NoticeSendingItem) => ["Unsent", "Sent", "Delayed"].includes(sending.status);

const isAnswered = (sending: NoticeSendingItem) => !isOpen(sending) && sending.status !== "Deleted";

const sendingsOf = (noticeId: number, userId: Id) =>
  [...data.sendings.values()].filter((s) => s.notice_id === noticeId && s.user_id === userId);

/** The reminder as the user sees it, with the user's latest unanswered sending, or else the latest of all. */
function noticeView(notice: NoticeRow, userId: Id): NoticeRow {
  const sendings = sendingsOf(notice.id, userId);
  const unanswered = sendings.filter(isOpen);
  // The task may have another name by now.
  const channel_name = data.channels.get(notice.channel_id)?.name ?? notice.channel_name;
  const notice_sending = unanswered.at(-1) ?? sendings.at(-1);
  return { ...notice, channel_name, notice_sending, notice_sendings: unanswered };
}

type NewNotice = Partial<NoticeRow> &
  Pick<NoticeRow, "name" | "enterprise_id" | "channel_id" | "user_ids" | "creator_id" | "next_at">;

export function createNotice(values: NewNotice): NoticeRow {
  const now = tick();
  const notice: NoticeRow = {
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

/** The rule's first time after `after`, or 0 if there is none. Days beyond the end of a month mean its last day. */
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

const isTaskFinished = ({ channel_id }: NoticeRow) => data.tasks.get(channel_id)?.status === "Finished";

/** Whether the task or channel of the reminder is deleted. The reminder continues if the task is restored. */
const isPaused = ({ channel_id }: NoticeRow) =>
  !data.channels.has(channel_id) || data.tasks.get(channel_id)?.status === "Deleted";

/** When the reminder comes again after `after`; 0 when it has ended. */
export function nextOccurrence(notice: NoticeRow, after: Ms): Ms {
  const next = nextTime(notice.repeat_rule, after);
  return isTaskFinished(notice) || next > (notice.expire_at ?? Infinity) ? 0 : next;
}

/** Sets the next time. If it is 0, a repeated reminder is finished, but a one-time reminder stays until it is answered. */
const schedule = (notice: NoticeRow, next_at: Ms) =>
  change(notice, { next_at, ...(notice.repeat_rule.type && !next_at && { status: "Finished" }) });

/** Creates a sending for each receiver who still works there. They share the number of the occurrence. */
export function createSendings(notice: NoticeRow, notice_at: Ms): NoticeSendingItem[] {
  const version = nextNumber("occurrences");
  const receivers = notice.user_ids.filter((id) => isStaff(notice.enterprise_id, id));
  return receivers.map((user_id) => {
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

function announceDue(notice: NoticeRow, sending: NoticeSendingItem): void {
  const { enterprise_id, channel_id } = notice;
  const target = { to: [sending.user_id], enterprise_id, channel_id };
  emit("notice_sending", target, { ...sending, notice: noticeView(notice, sending.user_id) }, { bare: true });
}

export function fire(notice: NoticeRow): void {
  const now = Date.now();
  const sendings = createSendings(notice, Math.min(notice.next_at || now, now));
  const channel = data.channels.get(notice.channel_id);
  const [notice_sending] = sendings;
  if (channel && notice_sending) {
    addPost(channel, {
      user_id: notice.creator_id,
      type: "custom_notice_sending",
      message: notice.name,
      props: { notice_sending },
    });
  }
  for (const sending of sendings) announceDue(notice, sending);

  schedule(notice, nextOccurrence(notice, Math.max(now, notice.next_at)));
}

function sendDueReminders(): void {
  const now = Date.now();
  for (const notice of data.notices.values()) {
    if (notice.status !== "Running" || !notice.next_at || notice.next_at > now || isPaused(notice)) continue;
    if (notice.repeat_rule.type && isTaskFinished(notice)) schedule(notice, 0);
    else fire(notice);
  }
  for (const sending of data.sendings.values()) {
    if (sending.status !== "Delayed" || sending.notice_at > now) continue;
    sending.status = "Sent";
    const notice = data.notices.get(sending.notice_id);
    if (notice) announceDue(notice, sending);
  }
}

/** Checks for due reminders every second. Returns a function that stops the checks. */
export function startReminders(): () => void {
  const timer = setInterval(sendDueReminders, 1000);
  return () => clearInterval(timer);
}

// --- Answers ---

/** All sendings of the same occurrence, one for each receiver. */
const occurrenceOf = ({ version }: NoticeSendingItem) =>
  [...data.sendings.values()].filter((sending) => sending.version === version);

function answer(userId: Id, id: string, changes: Partial<NoticeSendingItem>): void {
  const sending = data.sendings.get(Number(id));
  if (sending?.user_id !== userId) return fail(404, "not_found");
  Object.assign(sending, changes);
  const { enterprise_id, channel_id } = data.notices.get(sending.notice_id)!;
  const to = occurrenceOf(sending).map(({ user_id }) => user_id);
  emit("deal_notice_sendings", { to, enterprise_id, channel_id }, { notice_sendings: [sending] });
}

/** Withdraws the unanswered sendings that nobody has to answer any more. */
export function withdrawSendings(isOver: (notice: NoticeRow, userId: Id) => boolean): void {
  for (const sending of data.sendings.values()) {
    const { id, user_id } = sending;
    const notice = data.notices.get(sending.notice_id)!;
    if (!isOpen(sending) || !isOver(notice, user_id)) continue;
    sending.status = "Deleted";
    const { enterprise_id, channel_id } = notice;
    emit("delete_notice_sendings", { to: [user_id], enterprise_id, channel_id }, [id], { bare: true });
  }
}

route("PUT /notices/sendings/:id/:answer", ({ userId, params }) => {
  const status = (["Confirmed", "Ignored"] as const).find(
    (s) => s.toLowerCase() === params.answer.toLowerCase(),
  );
  answer(userId, params.id, { status: status ?? fail(400, "invalid_params") });
});

route("PUT /notices/sendings/:id/delay/:minutes", ({ userId, params }) => {
  const notice_at = Date.now() + Number(params.minutes) * 60_000;
  if (!time.safeParse(notice_at).success) fail(400, "invalid_params");
  answer(userId, params.id, { status: "Delayed", notice_at });
});

// --- Creating, changing, deleting ---

/** What the form sends. */
const noticeValues = z.object({
  name: z.string(),
  comment: z.string().default(""),
  receivers: z.array(z.object({ range_type: z.enum(["staff", "department"]), range_id: z.string() })),
  repeat_rule: z
    .object({
      type: z.enum(["", "day", "week", "month", "quarter", "year"]),
      month: numbers.optional(),
      day: numbers.optional(),
      hour: numbers.optional(),
      minute: numbers.optional(),
    })
    .default({ type: "" }),
  next_at: time,
  expire_at: time.optional(),
});

function peopleIn(enterpriseId: Id, departmentId: number): Id[] {
  const department = data.departments.get(departmentId);
  return department?.enterprise_id === enterpriseId ? branchOf(department).flatMap(peopleOf) : [];
}

function checkedNotice(enterpriseId: Id, sent: z.infer<typeof noticeValues>) {
  const { name, comment, receivers, repeat_rule, next_at, expire_at } = sent;
  if (!name || name.length > 48) fail(400, "invalid_name");
  if (comment.length > 64) fail(400, "invalid_comment");
  if (expire_at && expire_at < nextTime(repeat_rule, next_at))
    fail(400, "conflict_between_repeat_rule_and_end_at");
  const people = receivers.flatMap(({ range_type, range_id }) =>
    range_type === "staff" ? [range_id] : peopleIn(enterpriseId, Number(range_id)),
  );
  // A reminder that is changed may still name people who have left.
  const user_ids = [...new Set(people)].filter((id) => isStaff(enterpriseId, id));
  if (!user_ids.length) fail(400, "invalid_receivers");
  return { name, comment, receivers, user_ids, repeat_rule, first_at: next_at, next_at, expire_at };
}

const isOwn = ({ enterprise_id, creator_id, user_ids }: NoticeRow, userId: Id) =>
  isStaff(enterprise_id, userId) && [creator_id, ...user_ids].includes(userId);

function ownNotice(userId: Id, id: string): NoticeRow {
  const notice = data.notices.get(Number(id));
  if (!notice || notice.delete_at) fail(404, "not_found");
  return isOwn(notice, userId) ? notice : fail(403, "invalid_authority");
}

/** Readable for all who see the channel, and for the creator and the receivers even if they don't see it. */
function readableNotice(userId: Id, id: number): NoticeRow | undefined {
  const notice = data.notices.get(id);
  return notice && (isOwn(notice, userId) || sees(userId, notice.channel_id)) ? notice : undefined;
}

const trackedFields = ["status", "next_at", "receivers", "name", "comment", "repeat_rule"] as const;

/** Changes a reminder, and notifies its receivers and those who have just ceased to be receivers. */
function change(notice: NoticeRow, changes: Partial<NoticeRow>): void {
  const { enterprise_id, channel_id, user_ids } = notice;
  const isNew = (field: keyof NoticeRow) =>
    field in changes && JSON.stringify(changes[field]) !== JSON.stringify(notice[field]);
  const update_fields = trackedFields.filter(isNew);
  Object.assign(notice, changes, { update_at: tick() });
  const to = [...user_ids, ...notice.user_ids];
  emit("notice_updated", { to, enterprise_id, channel_id }, (userId) => ({
    notice: noticeView(notice, userId),
    update_fields,
  }));
}

route("POST /notices", ({ userId, body }) => {
  const { channel_id: targetId, ...values } = body(noticeValues.extend({ channel_id: z.string() }));
  const channel = ownWork(userId, targetId);
  const { id: channel_id, enterprise_id } = channel;
  const notice = createNotice({
    ...checkedNotice(enterprise_id, values),
    enterprise_id,
    channel_id,
    creator_id: userId,
  });
  addPost(channel, {
    user_id: userId,
    type: "custom_notice",
    message: notice.name,
    props: { id: notice.id },
  });
  emit("notice_created", { to: [...notice.user_ids, userId], enterprise_id, channel_id }, (receiver) => ({
    notice: noticeView(notice, receiver),
  }));
  return noticeView(notice, userId);
});

route("PUT /notices/:id", ({ userId, params, body }) => {
  const notice = ownNotice(userId, params.id);
  change(notice, checkedNotice(notice.enterprise_id, body(noticeValues)));
  return noticeView(notice, userId);
});

route("PUT /notices/:id/Finished", ({ userId, params }) => {
  const notice = ownNotice(userId, params.id);
  withdrawSendings((one) => one === notice);
  change(notice, { status: "Finished" });
});

route("DELETE /notices/:id", ({ userId, params }) => {
  const notice = ownNotice(userId, params.id);
  const { id, enterprise_id, channel_id, user_ids } = notice;
  const now = tick();
  Object.assign(notice, { status: "Deleted", delete_at: now, update_at: now });
  // Whoever has postponed the reminder is not reminded again.
  for (const sending of data.sendings.values())
    if (sending.notice_id === id && sending.status === "Delayed") sending.status = "Deleted";
  emit(
    "notice_removed",
    { to: user_ids, enterprise_id, channel_id },
    { noticeId: id, channelId: channel_id },
  );
  const posts = data.channels.get(channel_id)?.posts ?? [];
  for (const post of posts) if (post.type === "custom_notice" && post.props.id === id) recall(post);
});

// --- Reading ---

route("GET /notices/sendings/:id/unconfirmed/after/:n", ({ userId, params }) =>
  [...data.sendings.values()]
    .filter((s) => s.user_id === userId && isOpen(s) && s.notice_at <= Date.now() && s.id > Number(params.id))
    .flatMap((sending) => {
      const notice = readableNotice(userId, sending.notice_id);
      return notice ? [{ ...noticeView(notice, userId), notice_sending: sending }] : [];
    })
    .slice(0, Number(params.n)),
);

route("GET /channels/:c/notices/:id/before/:n", ({ userId, params }) => {
  const { id: channelId } = readableChannel(userId, params.c);
  const isScheduled = ({ status, next_at, user_ids }: NoticeRow) =>
    status === "Running" && !!next_at && user_ids.includes(userId);
  const listed = [...data.notices.values()].filter(
    (notice) =>
      notice.channel_id === channelId && (isScheduled(notice) || sendingsOf(notice.id, userId).some(isOpen)),
  );
  return before(listed, params.id, params.n).map((notice) => noticeView(notice, userId));
});

route("GET /channels/:c/notices/sendings/:id/finished/before/:n", ({ userId, params }) => {
  const { id: channelId } = readableChannel(userId, params.c);
  const answered = [...data.sendings.values()].filter(
    (sending) =>
      sending.user_id === userId &&
      isAnswered(sending) &&
      data.notices.get(sending.notice_id)?.channel_id === channelId,
  );
  return before(answered, params.id, params.n);
});

route("POST /notices/list", ({ userId, body }) =>
  body(numbers).flatMap((id) => {
    const notice = readableNotice(userId, id);
    return notice ? [noticeView(notice, userId)] : [];
  }),
);

route("POST /notices/sendings/summaries", ({ userId, body }) =>
  Object.fromEntries(
    body(numbers).flatMap((id) => {
      const sending = data.sendings.get(id);
      const notice = sending && readableNotice(userId, sending.notice_id);
      if (!notice) return [];
      const unconfirmed_count = occurrenceOf(sending).filter(isOpen).length;
      return [[id, { notice: noticeView(notice, userId), sending, unconfirmed_count }]];
    }),
  ),
);

route("GET /notices/sendings/:id/receivers/info", ({ userId, params }) => {
  const sending = data.sendings.get(Number(params.id));
  if (!sending || !readableNotice(userId, sending.notice_id)) return fail(404, "not_found");
  const receivers = (matches: typeof isOpen) =>
    occurrenceOf(sending)
      .filter(matches)
      .map(({ user_id }) => user_id);
  return { unconfirmed_member_ids: receivers(isOpen), finished_member_ids: receivers(isAnswered) };
});
