import type { Id, Ms } from "./common";
import type { TaskStatus } from "./tasks";

export interface Channel {
  id: Id;
  enterprise_id: Id;
  type: "Default" | "Task" | "Objective"; // "Default" is the company chat, one per enterprise
  name: string;
  member_ids: Id[];
  pinned: boolean; // by the current user
  notify_props: { disturbing: boolean }; // the current user's: true allows notifications, false mutes them. Always sent
  last_post_id: number; // 0 without posts; the message tab sorts channels by this id
  status?: TaskStatus; // only for task and objective channels
  instance_type?: string; // only for task channels: the task's type
  begin_at?: Ms;
  end_at?: Ms;
  create_at: Ms;
  update_at: Ms;
  members?: { user_id: Id }[]; // only in the results of a search with with_members
}

export interface ChannelPostSummary {
  // Each user has their own summary of a channel.
  channel_id: Id;
  version: number;
  unread_count: number;
  unread_mention_count: number;
  last_post?: Post; // the whole post, with `read` for the current user
  earliest_post?: Post;
  earliest_unread_post?: Post; // of the posts other than last_post, only the id is used
  earliest_unread_mention_post?: Post;
  last_read_post?: Post;
}
/** Sums over the current user's channels, including muted ones. */
export interface EnterprisePostSummary {
  enterprise_id: Id;
  unread_count: number;
  unread_mention_count: number;
  version: number;
}

export interface Post {
  id: number;
  pending_id?: number; // the negative id that the client gave the post before it was sent; always returned
  enterprise_id: Id;
  channel_id: Id;
  user_id: Id;
  type: string;
  message: string;
  props: Record<string, unknown>; // depends on `type`
  create_at: Ms;
  update_at: Ms;
  status: "Normal" | "Recall" | "Deleted";
  file?: FileInfo; // only for the type custom_file
  read: boolean;
  flagged: boolean; // `read` and `flagged` by the current user; own posts are always read
  unread_count: number; // number of other members who have not read the post
}

export interface FileInfo {
  id: number;
  name: string;
  extension: string; // without the leading "."
  size: number;
  mime_type: string;
  graphical: boolean; // whether the file is a picture or a video
  // In pixels. Required for pictures, because the message list uses the size for its layout.
  width?: number;
  height?: number;
  duration?: number; // in seconds
  path?: string;
  // Relative to ImagePrefix. If absent, the client requests /files/{id}/preview and /files/{id}/thumbnail.
  preview_path?: string;
  thumbnail_path?: string;
  status: "Init" | "Normal" | "History" | "Deleted"; // "Init" until a post contains the file
  version: number;
  history_ids: number[]; // older versions: a file of the same name in the same channel is a new version
  previewable: boolean;
  channel_id: Id;
  creator_id: Id;
  create_at: Ms;
  update_at: Ms;
}

export interface SlashCommand {
  key: string;
  display_name: string; // one of `triggers`, without spaces: tapping the command inserts "/" + display_name + " "
  triggers: string[];
  action_type: "Front" | "Rear";
  input_hint: string; // "无" means no hint
  input_desc: string;
  props: { forbidden: boolean }; // whether the command is unavailable in the requested channel
}
