import { InviteClient } from "@/client/routes/organisation";
import type { Id } from "@/records/common";
import { receivedCurrentEnterpriseInvites } from "@/store/enterprise/actions";
import { getCurrentEnterpriseId } from "@/store/enterprise/selectors";

import { ask, once, request } from "../request";

/** The invitations of the current enterprise that nobody has answered. */
export const loadEnterpriseInvites = () =>
  once(
    "enterpriseInvites",
    request(async (dispatch, getState) => {
      const invites = await InviteClient.loadEnterpriseInvites(getCurrentEnterpriseId(getState()));
      dispatch(receivedCurrentEnterpriseInvites(invites.map(({ invite_id }) => invite_id)));
      return invites;
    }),
  );

/** Whatever their status. */
export const getInviteByIds = (enterpriseId: Id, inviteIds: Id[]) =>
  ask(() => InviteClient.getInviteByIds(enterpriseId, inviteIds));

export const getInviteInfo = (inviteId: Id) => ask(() => InviteClient.getInviteInfo(inviteId));

/** Sends each of the people a text message. */
export const batchInvite = (invitees: Parameters<typeof InviteClient.batchInvite>[1]) =>
  ask((enterpriseId) => InviteClient.batchInvite(enterpriseId, invitees));

export const resendInvite = (inviteId: Id) => ask(() => InviteClient.resendInvite(inviteId));

/** Tells the service which phone the invited person has. */
export const updateAddEnterpriseInStaff = (phone: string, inviteId: Id) =>
  ask(() => InviteClient.updateAddEnterpriseInStaff(phone, inviteId));

/** The address by which anybody can ask to join; `code` is its last part. */
export const getInviteLink = (enterpriseId: Id) => ask(() => InviteClient.getInviteLink(enterpriseId));

/** The old link stops working. */
export const getNewInviteLink = (enterpriseId: Id, linkId: number) =>
  ask(() => InviteClient.getNewInviteLink(enterpriseId, linkId));
