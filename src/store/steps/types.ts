import type { Id } from "@/records/common";

/** A step that the user has written, and that the service is not known to have. */
export interface UnsentStep {
  id: Id;
  channelId: Id;
  content: string;
  hasFailed: boolean;
}
