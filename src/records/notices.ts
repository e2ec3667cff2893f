import type { Id, Ms } from "./common";

export interface Notice {
  id: number;
  enterprise_id: Id;
  channel_id: Id;
  channel_name: string;
  name: string;
  comment: string; // ≤ 48, ≤ 64 characters
  receivers: { range_type: "staff" | "department"; range_id: string }[];
  user_ids?: Id[]; // receivers resolved to people; the client shows only reminders that list the user
  creator_id: Id;
  first_at: Ms;
  next_at: Ms | 0;
  repeat_rule?: RepeatRule;
  expire_at?: Ms;
  status: "Running" | "Finished" | "Deleted";
  delete_at?: Ms;
  create_at: Ms;
  update_at: Ms;
  notice_sending?: NoticeSendingItem; // the reader's latest send-out
  notice_sendings?: NoticeSendingItem[]; // only the reader's UNANSWERED ones: the client counts every due one here as open
}
export interface NoticeSendingItem {
  id: number;
  notice_id: number;
  user_id: Id;
  notice_at: Ms;
  status: "Unsent" | "Sent" | "Delayed" | "Confirmed" | "Ignored" | "Pretreated" | "Deleted"; // the first three are open
  version: number; // occurrence: shared by the receivers' send-outs of one due time
  notice?: Notice; // only in the event notice_sending
}
export interface RepeatRule {
  type: "" | "day" | "week" | "month" | "quarter" | "year"; // "" = once
  month?: number[]; // year: 1–12; quarter: [1,4,7,10], [2,5,8,11] or [3,6,9,12]
  day?: number[]; // week: 1 = Sunday … 7; else day of month
  hour?: number[];
  minute?: number[]; // one element each
}
