import type { Id, Ms } from "./common";

export interface Notice {
  id: number;
  enterprise_id: Id;
  channel_id: Id;
  channel_name: string;
  name: string;
  comment: string; // at most 64 characters; `name` at most 48
  receivers: { range_type: "staff" | "department"; range_id: string }[];
  user_ids?: Id[]; // the members of `receivers`; the client shows a reminder only if this lists the current user
  creator_id: Id;
  first_at: Ms;
  next_at: Ms | 0;
  repeat_rule?: RepeatRule;
  expire_at?: Ms;
  status: "Running" | "Finished" | "Deleted";
  delete_at?: Ms;
  create_at: Ms;
  update_at: Ms;
  notice_sending?: NoticeSendingItem; // the latest sending to the current user
  notice_sendings?: NoticeSendingItem[]; // only the user's UNANSWERED ones: the client counts each due one as open
}
export interface NoticeSendingItem {
  id: number;
  notice_id: number;
  user_id: Id;
  notice_at: Ms;
  status: "Unsent" | "Sent" | "Delayed" | "Confirmed" | "Ignored" | "Pretreated" | "Deleted"; // the first 3 are open
  version: number; // identifies the occurrence: the same in the sendings to all receivers
  notice?: Notice; // only in the `notice_sending` event
}
export interface RepeatRule {
  type: "" | "day" | "week" | "month" | "quarter" | "year"; // "" means once
  month?: number[]; // for "year": 1–12; for "quarter": [1,4,7,10], [2,5,8,11] or [3,6,9,12]
  day?: number[]; // for "week": 1 (Sunday) to 7; otherwise the day of the month
  hour?: number[];
  minute?: number[]; // `hour` and `minute` have one element each
}
