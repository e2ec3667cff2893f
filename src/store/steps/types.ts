import type { Id } from "@/records/common";

/** A step that the user has written, but that the service has not confirmed yet. */
export interface UnsentStep {
  id: Id;
  channelId: Id;
  content: string;
  hasFailed: boolean;
}
