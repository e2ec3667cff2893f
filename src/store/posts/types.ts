import type { FileInfo, Post } from "@/records/messaging";

/** A file that this device uploads. The service's record is merged into it after the upload. */
export interface FileUploadData extends Partial<Omit<FileInfo, "id" | "name" | "status">> {
  id: number;
  name: string;
  status: "ToSend" | "SendFail" | FileInfo["status"];
  upload_progress?: number;
  /** Why the upload failed, as shown to the user. */
  reason?: string;
  uri?: string;
  local_path?: string;
  localPath?: string;
  local_identifier?: string;
  type?: string;
  orientation?: string;
  modify_at?: number | string;
}

/**
 * A post in the store. A post that is being sent has a negative id. A post that exists only on this device has the time
 * of its creation as its id.
 */
export interface StoredPost extends Omit<Post, "status" | "file" | "flagged" | "update_at" | "unread_count"> {
  status: Post["status"] | "Init" | "SendFail";
  file?: FileUploadData;
  flagged?: boolean;
  update_at?: number;
  unread_count?: number;
  mention_ids?: string[];
  /** How often the upload of its file has failed or the service has refused the post. */
  retry?: number;
  /** Whether the post is a recalled text of the current user, which may be edited and sent again. */
  editable?: boolean;
  receiver_id?: string;
  receiver_count?: number;
}

/** Consecutive posts of a channel, without a gap. */
export interface PostBlock {
  /** Newest first. */
  order: number[];
  /**
   * The newest id that the service has sent for this block; 0 for none. Greater ids and negative ids were added by this
   * device: between them and the rest there may be posts that are not loaded yet.
   */
  newest: number;
  /** Whether the block reaches the channel's newest post. */
  recent: boolean;
  /** Whether the block reaches the channel's oldest post. */
  oldest: boolean;
}

/** The posts that are sent together, newest first. */
export interface PendingPostGroup {
  id: string;
  pending_ids: number[];
}
