import type { Id } from "@/records/common";
import type { StaffView } from "@/records/organisation";

/** The unsent message of a channel. */
export interface ChannelDraft {
  message: string;
  mentionIds: ReadonlySet<Id>;
  membersMap: Record<Id, StaffView | undefined>;
}

/** A member or department that is chosen in a picker. */
export interface SelectionOption {
  id: Id | number;
  value: string;
}

export interface DownloadTaskInfo {
  /** Path of the file that is written. */
  cacheLocation: string;
  /** From 0 to 1. */
  progress: number;
}
