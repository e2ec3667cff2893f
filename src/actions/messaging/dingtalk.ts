import { OpenPlatformClient } from "@/client/routes/account";
import { DingTalkType } from "@/constants/actionTypes";
import type { Id } from "@/records/common";

import { request, toResult } from "../request";

/** Loads the DingTalk conversation that the app was opened from. */
export const loadDdConversationInfo = (key: Id, scopeId: string) =>
  request(async (dispatch) => {
    const info = await OpenPlatformClient.loadDdConversationInfo(key, scopeId);
    dispatch({ type: DingTalkType.RECEIVE_CONVERSATION_INFO, data: info });
    return info;
  });

// The functions below store nothing.

/** Loads the configuration that a page at `url` needs to call DingTalk's own functions. */
export const loadDdJsConfig = (corpId: string, url: string) => () =>
  toResult(OpenPlatformClient.loadDdJsConfig({ corp_id: corpId, url }));

/** Loads the progress of the import of staff and departments from DingTalk. */
export const loadOrganizationSyncStatus = (id: Id) => () =>
  toResult(OpenPlatformClient.loadOrganizationSyncStatus(id));

/** Loads the id of the enterprise that belongs to a DingTalk organization. */
export const loadDingTalkEnterpriseId = (id: Id) => () =>
  toResult(OpenPlatformClient.loadDingTalkEnterpriseId(id));
