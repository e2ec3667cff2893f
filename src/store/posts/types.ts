import type { FileInfo, Post } from "@/records/messaging";

/** A file of this device on its way to the service, whose own record is laid over it in the end. */
export interface FileUploadData extends Partial<Omit<FileInfo, "id" | "name" | "status">> {
  id: number;
  name: string;
  status: "ToSend" | "SendFail" | FileInfo["status"];
  upload_progress?: number;
  /** Why the upload failed, as the user reads it. */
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
 * A post as the store holds it. One that is being sent stands under a negative id; one that only this device shows
 * has the time of its creation as id.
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
  /** A recalled text of the user's own, which may be edited and sent again. */
  editable?: boolean;
  receiver_id?: string;
  receiver_count?: number;
}

/** A run of a channel's posts without a gap. */
export interface PostBlock {
  /** Newest first. */
  order: number[];
  /**
   * The newest id that the service gave for this run; 0 for none. Greater ids and negative ones were put into the
   * run by this device: what lies between them and the rest is not known yet.
   */
  newest: number;
  /** Whether the run reaches the channel's newest post. */
  recent: boolean;
  /** Whether the run reaches the channel's oldest post. */
  oldest: boolean;
}

/** The posts of one send, newest first. */
export interface PendingPostGroup {
  id: string;
  pending_ids: number[];
}
