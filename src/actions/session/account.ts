import { Client1 } from "@/client/client1";
import { UserClient } from "@/client/routes/account";
import { InviteClient } from "@/client/routes/organisation";
import { isSessionRefused, isOutcomeUnknown, type Result } from "@/common/result";
import { UserTypes } from "@/constants/actionTypes";
import type { Id } from "@/records/common";
import type { Invite } from "@/records/organisation";
import { getDeviceToken } from "@/store/general/selectors";
import type { Thunk } from "@/store/types";
import { receivedModifiedPhone } from "@/store/users/actions";
import { getCurrentUserId } from "@/store/users/selectors";

import { getEnterprisesByUserId } from "../organisation/enterprises";
import { ask, retryIfUnanswered, toResult } from "../request";
import { signOutLocally, expectSessionEnd } from "./forceLogout";
import { setDeviceToken } from "./general";
import { PushNotificationService } from "./pushNotifications";
import { trackRequest } from "./signIn";

/** Resets the password without opening a session: the user signs in with the new password next. */
export const resetPasswordByPhone = (phone: string, password: string, verifyCode: string) =>
  trackRequest(UserTypes.LOGIN_REQUEST, UserTypes.LOGIN_FAILURE, () =>
    UserClient.resetPasswordByPhone(phone, password, verifyCode),
  );

export const changePassword = (oldPassword: string, newPassword: string) => () =>
  toResult(UserClient.replacePassword(oldPassword, newPassword));

export const replacePhone =
  (phone: string, verifyCode: string): Thunk<Promise<Result<object>>> =>
  async (dispatch, getState) => {
    let result: Result<object> = await toResult(UserClient.replacePhone(phone, verifyCode));
    // Perhaps only the response was lost.
    if (result.error) {
      const { data } = await toResult(UserClient.getUserBySession());
      if (data?.phone === phone) result = { data };
    }
    // The next screen shows the number, perhaps before the event arrives.
    if (!result.error) dispatch(receivedModifiedPhone({ user_id: getCurrentUserId(getState()), phone }));
    return result;
  };

/** Checks the password; when it is right, `status` is "OK" in the response. */
export const verifyPassword = (password: string) => () => toResult(UserClient.verifyPassword(password));

/** Checks a code without using it up. */
export const verifyUser = (verifyCode: string) => () => toResult(UserClient.verifyUser(verifyCode));

/** Closes the account permanently, which also ends the session. */
export const cancelUser =
  (verifyCode: string): Thunk<Promise<Result<unknown>>> =>
  async (dispatch) => {
    const result = await expectSessionEnd(async () => {
      const cancellation: Result<unknown> = await toResult(UserClient.cancelUser(verifyCode));
      if (!cancellation.error || cancellation.error.status_code) return cancellation;
      // Perhaps only the response was lost: then the session has ended together with the account.
      const { error } = await toResult(UserClient.getUserBySession());
      return error && isSessionRefused(error) ? { data: null } : cancellation;
    });
    if (!result.error) signOutLocally(dispatch);
    return result;
  };

export const dealInvite = (inviteId: Id, decision: "accepted" | "rejected") => () =>
  toResult(InviteClient.dealInvite(inviteId, decision));

/** Like `dealInvite`, but succeeds if the user is in the enterprise and only the response was lost. */
export const answerInvite =
  (
    { invite_id, enterprise_id }: Invite,
    decision: "accepted" | "rejected",
  ): Thunk<Promise<Result<unknown>>> =>
  async (dispatch) => {
    const result = await dispatch(dealInvite(invite_id, decision));
    if (!isOutcomeUnknown(result) || decision === "rejected") return result;
    const { data: enterprises = [] } = await dispatch(getEnterprisesByUserId());
    return enterprises.some(({ id }) => id === enterprise_id) ? { data: null } : result;
  };

export const cancelInvite = (inviteIds: Id[]) =>
  retryIfUnanswered(ask((enterpriseId) => InviteClient.cancelInvite(enterpriseId, inviteIds)));

/** Tells the service whether the app is in the foreground on this device. */
export const userDeviceActivity =
  (active: boolean): Thunk<Promise<void>> =>
  async (_dispatch, getState) => {
    const deviceToken = getDeviceToken(getState());
    if (!deviceToken || !Client1.getUserId()) return;
    await toResult(UserClient.updateUserDeviceActivity(active, deviceToken));
  };

/**
 * Stores the phone's current push token, which the service learns when the app leaves the foreground. The phone can
 * replace the token while the user stays signed in, and may have had none at the sign-in.
 */
export const renewDeviceToken = (): Thunk<Promise<void>> => async (dispatch) => {
  const token = await PushNotificationService.renewDeviceToken();
  if (token) dispatch(setDeviceToken(token));
};
