import type { Notice } from "@/records/notices";

import * as posts from "./posts";

const me = "me";
const make = (type: string, fields: object = {}) => ({
  type,
  user_id: me,
  status: "Normal",
  flagged: false,
  ...fields,
});
const text = make("custom_generic");
const reminder = make("custom_notice");
const notice = (status: Notice["status"], delete_at?: number) => ({ status, delete_at });

const { canFlagged, canCancelFlagged, canCreateNotice, canDeleteNotice, canEditNotice } = posts;
const { canDeleteReport, canCopy, canForward, canRecall, canCreateChildChannel } = posts;
const predicates = {
  canFlagged,
  canCancelFlagged,
  canCreateNotice,
  canDeleteNotice,
  canEditNotice,
  canDeleteReport,
  canCopy,
  canForward,
  canRecall,
  canCreateChildChannel,
};

it.each([
  ["the user's own text", text, {}, "Flagged CreateNotice Copy Forward Recall CreateChildChannel"],
  [
    "somebody's text",
    make("custom_generic", { user_id: "other" }),
    {},
    "Flagged CreateNotice Copy Forward CreateChildChannel",
  ],
  ["a flagged file", make("custom_file", { flagged: true }), {}, "CancelFlagged Forward Recall"],
  ["a deleted file", make("custom_file", { file: { status: "Deleted" } }), {}, "Flagged Recall"],
  ["a text that is being sent", make("custom_generic", { status: "Init" }), {}, ""],
  [
    "a text in an objective's channel",
    text,
    { channel: { type: "Objective" } },
    "Flagged Copy Forward Recall",
  ],
  [
    "a text in the company chat",
    text,
    { channel: { type: "Default" } },
    "Flagged CreateNotice Copy Forward Recall",
  ],
  ["a running reminder", reminder, { notice: notice("Running") }, "DeleteNotice EditNotice"],
  ["a finished reminder", reminder, { notice: notice("Finished") }, "DeleteNotice"],
  [
    "somebody's reminder for others",
    make("custom_notice", { user_id: "other" }),
    { notice: { ...notice("Running"), user_ids: ["other"] } },
    "",
  ],
  [
    "somebody's reminder for the user",
    make("custom_notice", { user_id: "other" }),
    { notice: { ...notice("Running"), user_ids: ["other", me] } },
    "DeleteNotice EditNotice",
  ],
  ["a deleted reminder", reminder, { notice: notice("Deleted", 1) }, ""],
  ["a reminder that isn't loaded", reminder, {}, ""],
  [
    "a reminder in an objective's channel",
    reminder,
    { channel: { type: "Objective" }, notice: notice("Running") },
    "",
  ],
  ["the user's own report", make("custom_report"), {}, "Flagged DeleteReport Copy"],
  ["somebody's report", make("custom_report", { user_id: "other" }), {}, "Flagged Copy"],
])("offers the allowed actions for %s", (_, post, place, expected) => {
  const record = { post, channel: { type: "Task" }, notice: undefined, currentUserId: me, ...place };
  const offered = Object.entries(predicates).filter(([, can]) => can(record as never));
  expect(offered.map(([name]) => name.replace("can", "")).join(" ")).toBe(expected);
});

it.each([
  ['["周报","[\\"42\\",\\"{}\\"]"]', "周报42{}"],
  ["[待定] 周报", "[待定] 周报"],
])("shows the bundled text %s as %s", (message, text) => {
  expect(posts.getCombinedText(message)).toBe(text);
});
