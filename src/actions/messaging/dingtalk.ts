import { OpenPlatformClient } from "@/client/routes/account";
import { DingTalkType } from "@/constants/actionTypes";
import type { Id } from "@/records/common";

import { request } from "../request";

/** The conversation that the app was opened from. */
export const loadDdConversationInfo = (key: Id, scopeId: string) =>
  request(async (dispatch) => {
    const info = await OpenPlatformClient.loadDdConversationInfo(key, scopeId);
    dispatch({ type: DingTalkType.RECEIVE_CONVERSATION_INFO, data: info });
    return info;
  });
