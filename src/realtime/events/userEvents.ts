import { DingTalkType, PerformanceTypes } from "@/constants/actionTypes";
import { RoleName, WebsocketEvents } from "@/constants/domain";
import type { Id } from "@/records/common";
import type { Action } from "@/store/action";
import { addedAdminIds, removedAdminIdList } from "@/store/enterprise/actions";
import * as roles from "@/store/roles/actions";
import * as staffs from "@/store/staffs/actions";
import type { RootState } from "@/store/types";
import { receivedModifiedPhone } from "@/store/users/actions";
import { getCurrentUserId } from "@/store/users/selectors";

import type { EventFamily, SyncEventResult, WebsocketMessage } from "../eventFamily";
import { changes, inCurrentEnterprise } from "../eventFamily";

interface RoleUpdated {
  user_ids: Id[];
  role_name: string;
  /** Whether the role was removed instead of added. */
  deleted: boolean;
}

function handleStaffsRoleUpdatedEvent(
  { data: { user_ids, role_name, deleted } }: WebsocketMessage<RoleUpdated>,
  state: RootState,
): SyncEventResult {
  const updates: Action[] = [];
  if (role_name === RoleName.Admin)
    updates.push(deleted ? removedAdminIdList(user_ids) : addedAdminIds(user_ids));
  if (user_ids.includes(getCurrentUserId(state)))
    updates.push(deleted ? roles.removedUserRoles({ [role_name]: true }) : roles.addedUserRoles([role_name]));
  return { actions: updates };
}

interface AuthorizationUpdated {
  features: { application: string; token: string }[];
  /** Whether the user has gained the features instead of losing them. */
  incremental: boolean;
}

function handleAuthorisedTokensUpdated({ data }: WebsocketMessage<AuthorizationUpdated>): SyncEventResult {
  const tokens = data.features.flatMap(({ application, token }) => (application === "Task" ? token : []));
  const change = data.incremental ? roles.addedUserAuthorisedTokens : roles.removedUserAuthorisedTokens;
  return { actions: tokens.length ? [change(tokens)] : [] };
}

const handleTodoCount = ({ data }: WebsocketMessage<{ total_todo_count?: number }>): SyncEventResult => ({
  actions:
    data.total_todo_count === undefined
      ? []
      : [{ type: PerformanceTypes.RECEIVED_TODO_COUNT, data: data.total_todo_count }],
});

/** Events about phone numbers, and about the user's roles and permissions. */
export const userEvents: EventFamily = {
  // The phone number changes in all enterprises of the user, not just in the current one.
  [WebsocketEvents.USER_PHONE_CHANGED]: changes<{
    user: Parameters<typeof staffs.receivedModifiedPhone>[0];
  }>(({ data: { user } }) => ({
    actions: [staffs.receivedModifiedPhone(user), receivedModifiedPhone(user)],
  })),
  [WebsocketEvents.STAFFS_ROLE_UPDATED]: inCurrentEnterprise(handleStaffsRoleUpdatedEvent),
  [WebsocketEvents.AUTHORIZATION_UPDATED]: inCurrentEnterprise(handleAuthorisedTokensUpdated),
  [WebsocketEvents.PerformanceTodoCount]: inCurrentEnterprise(handleTodoCount),
  [WebsocketEvents.SCOPE_MEMBERS_UPDATED]: changes<Record<string, unknown>>(({ data }) => ({
    actions: [{ type: DingTalkType.UPDATE_CONVERSATION_INFO, updateInfo: data }],
  })),
};
