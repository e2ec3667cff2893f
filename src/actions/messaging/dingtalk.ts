import { OpenPlatformClient } from "@/client/routes/account";
import { DingTalkType } from "@/constants/actionTypes";
import type { Id } from "@/records/common";

import { request, toResult } from "../request";

/** The conversation that the app was opened from. */
export const loadDdConversationInfo = (key: Id, scopeId: string) =>
  request(async (dispatch) => {
    const info = await OpenPlatformClient.loadDdConversationInfo(key, scopeId);
    dispatch({ type: DingTalkType.RECEIVE_CONVERSATION_INFO, data: info });
    return info;
  });

// What follows only asks the service; nothing is kept.

/** What a page at `url` needs to use the platform's own functions. */
export const loadDdJsConfig = (corpId: string, url: string) => () =>
  toResult(OpenPlatformClient.loadDdJsConfig({ corp_id: corpId, url }));

/** How far the platform's staff and departments have been taken over. */
export const loadOrganizationSyncStatus = (id: Id) => () =>
  toResult(OpenPlatformClient.loadOrganizationSyncStatus(id));

/** The enterprise that belongs to an organisation of the platform. */
export const loadDingTalkEnterpriseId = (id: Id) => () =>
  toResult(OpenPlatformClient.loadDingTalkEnterpriseId(id));
