import { InviteClient } from "@/client/routes/organisation";
import type { RequestError } from "@/common/result";
import type { Id } from "@/records/common";
import { receivedCurrentEnterpriseInvites } from "@/store/enterprise/actions";
import { getCurrentEnterpriseId } from "@/store/enterprise/selectors";
import type { Thunk } from "@/store/types";

import { ask, once, request } from "../request";

/** Loads the unanswered invitations of the current enterprise. */
export const loadEnterpriseInvites = () =>
  once(
    "enterpriseInvites",
    request(async (dispatch, getState) => {
      const invites = await InviteClient.loadEnterpriseInvites(getCurrentEnterpriseId(getState()));
      dispatch(receivedCurrentEnterpriseInvites(invites.map(({ invite_id }) => invite_id)));
      return invites;
    }),
  );

/** Checks after a failed request whether all were invited nevertheless, because only the response was lost. */
export const areInvited =
  (phones: string[], { status_code }: RequestError): Thunk<Promise<boolean>> =>
  async (dispatch) => {
    if (status_code) return false;
    const { data = [] } = await dispatch(loadEnterpriseInvites());
    const invited = new Set(data.map(({ props }) => props?.phone));
    return phones.every((phone) => invited.has(phone));
  };

/** Loads invitations of any status. */
export const getInviteByIds = (enterpriseId: Id, inviteIds: Id[]) =>
  ask(() => InviteClient.getInviteByIds(enterpriseId, inviteIds));

export const getInviteInfo = (inviteId: Id) => ask(() => InviteClient.getInviteInfo(inviteId));

/** Sends a text message to each invitee. */
export const batchInvite = (invitees: Parameters<typeof InviteClient.batchInvite>[1]) =>
  ask((enterpriseId) => InviteClient.batchInvite(enterpriseId, invitees));

export const resendInvite = (inviteId: Id) => ask(() => InviteClient.resendInvite(inviteId));

/** Tells the service the phone number of the invited person. */
export const updateAddEnterpriseInStaff = (phone: string, inviteId: Id) =>
  ask(() => InviteClient.updateAddEnterpriseInStaff(phone, inviteId));

/** Loads the link by which anybody can ask to join; `code` is its last part. */
export const getInviteLink = (enterpriseId: Id) => ask(() => InviteClient.getInviteLink(enterpriseId));

/** Replaces the link: the old one stops working. */
export const getNewInviteLink = (enterpriseId: Id, linkId: number) =>
  ask(() => InviteClient.getNewInviteLink(enterpriseId, linkId));
