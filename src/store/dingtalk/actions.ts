import type { DingTalkType } from "@/constants/actionTypes";

export type DingtalkAction =
  | { type: typeof DingTalkType.RECEIVE_CONVERSATION_INFO; data: Record<string, unknown> }
  | { type: typeof DingTalkType.UPDATE_CONVERSATION_INFO; updateInfo: Record<string, unknown> };
