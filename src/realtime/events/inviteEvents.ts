import { WebsocketEvents } from "@/constants/domain";
import type { Id } from "@/records/common";
import type { Invite } from "@/records/organisation";
import type { Action } from "@/store/action";
import {
  appendCurrentEnterpriseInviteIdList,
  removeCurrentEnterpriseInviteId,
} from "@/store/enterprise/actions";
import type { RootState } from "@/store/types";
import { appendInvite, removeInvite, removeInvites } from "@/store/users/actions";

import type { EventFamily, SyncEventResult, WebsocketMessage } from "../eventFamily";
import { changes, isOfCurrentEnterprise } from "../eventFamily";

/** The overlay for the invitation reads it from the store and closes if there is none, so the store changes first. */
const handleInviteDealEvent = ({ data }: WebsocketMessage<{ invite: Invite }>): SyncEventResult => ({
  actions: [appendInvite(data.invite)],
  laterAppEvents: [["RECEIVED_QEL_INVITE", data]],
});

// New, accepted and rejected invitations are also reported to the members of the inviting enterprise, to update its
// list of open invitations.

function handleInviteSuccessEvent(
  message: WebsocketMessage<{ invitee_invite_ids: Id[] }>,
  state: RootState,
): SyncEventResult {
  const ids = message.data.invitee_invite_ids;
  const actions: Action[] = [removeInvites(ids)];
  if (isOfCurrentEnterprise(message, state)) actions.push(appendCurrentEnterpriseInviteIdList(ids));
  return { actions };
}

function handleInviteAcceptOrRejectEvent(
  message: WebsocketMessage<{ invite_id: Id }>,
  state: RootState,
): SyncEventResult {
  const id = message.data.invite_id;
  const actions: Action[] = [removeInvite(id)];
  if (isOfCurrentEnterprise(message, state)) actions.push(removeCurrentEnterpriseInviteId(id));
  return { actions };
}

export const inviteEvents: EventFamily = {
  [WebsocketEvents.INVITE_DEAL]: changes(handleInviteDealEvent),
  [WebsocketEvents.INVITE_CANCEL]: changes<{ invite_id: Id }>(({ data }) => ({
    actions: [removeInvite(data.invite_id)],
  })),
  [WebsocketEvents.INVITE_SUCCESS]: changes(handleInviteSuccessEvent),
  [WebsocketEvents.INVITE_ACCEPT]: changes(handleInviteAcceptOrRejectEvent),
  [WebsocketEvents.INVITE_REJECT]: changes(handleInviteAcceptOrRejectEvent),
};
