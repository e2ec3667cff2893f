import type { Id, Ms } from "./common";
import type { TaskStatus } from "./tasks";

export interface Channel {
  id: Id;
  enterprise_id: Id;
  type: "Default" | "Task" | "Objective"; // Default = company chat, one per enterprise
  name: string;
  member_ids: Id[];
  pinned: boolean; // the reader's own
  notify_props: { disturbing: boolean }; // the reader's own; true = may notify, false = muted. Always send it
  last_post_id: number; // 0 without posts; sorts the message tab
  status?: TaskStatus; // task and objective channels
  instance_type?: string; // task channels: the task's type
  begin_at?: Ms;
  end_at?: Ms;
  create_at: Ms;
  update_at: Ms;
  members?: { user_id: Id }[]; // search with with_members
}

export interface ChannelPostSummary {
  // per reader
  channel_id: Id;
  version: number;
  unread_count: number;
  unread_mention_count: number;
  last_post?: Post; // whole, with the reader's own read
  earliest_post?: Post;
  earliest_unread_post?: Post; // the id is what counts in these four
  earliest_unread_mention_post?: Post;
  last_read_post?: Post;
}
export interface EnterprisePostSummary {
  enterprise_id: Id;
  unread_count: number;
  unread_mention_count: number;
  version: number;
} // sums over the reader's channels, muted ones too (our choice)

export interface Post {
  id: number;
  pending_id?: number; // the client's negative number; kept on the post and given in every later page
  enterprise_id: Id;
  channel_id: Id;
  user_id: Id;
  type: string;
  message: string;
  props: Record<string, unknown>; // see 2.7
  create_at: Ms;
  update_at: Ms;
  status: "Normal" | "Recall" | "Deleted";
  file?: FileInfo; // custom_file
  read: boolean;
  flagged: boolean; // the reader's own; own posts are read
  unread_count: number; // other members who have not read it
}

export interface FileInfo {
  id: number;
  name: string;
  extension: string; // extension without "."
  size: number;
  mime_type: string;
  graphical: boolean; // picture or video
  width?: number;
  height?: number;
  duration?: number; // pixels, seconds. Read pictures' size at upload: the list lays out by it
  path?: string;
  preview_path?: string;
  thumbnail_path?: string; // below ImagePrefix; leave out, then the client uses /files/{id}/preview and /thumbnail
  status: "Init" | "Normal" | "History" | "Deleted"; // Init until a post holds it
  version: number;
  history_ids: number[]; // same name sent again in a channel = next version
  previewable: boolean;
  channel_id: Id;
  creator_id: Id;
  create_at: Ms;
  update_at: Ms;
}

export interface SlashCommand {
  key: string;
  display_name: string; // one of triggers, without blank: a tapped entry writes "/" + display_name + " "
  triggers: string[];
  action_type: "Front" | "Rear";
  input_hint: string; // "无" = none
  input_desc: string;
  props: { forbidden: boolean }; // not available in the channel asked for
}
