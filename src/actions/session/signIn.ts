import { Client1 } from "@/client/client1";
import { discardSession } from "@/client/openSession";
import { OauthClient, OpenPlatformClient, UserClient } from "@/client/routes/account";
import { InviteClient } from "@/client/routes/organisation";
import { removeAppCredentials, setAppCredentials, setCSRFFromCookie } from "@/client/storedSession";
import { isSessionRefused, type Result } from "@/common/result";
import { GeneralTypes, UserTypes } from "@/constants/actionTypes";
import { General } from "@/constants/general";
import type { Id } from "@/records/common";
import { batchActions } from "@/store/batchActions";
import type { RequestsAction } from "@/store/requests/actions";
import { getStateForNextUser } from "@/store/resetStates";
import type { Thunk } from "@/store/types";
import { receivedDesktopOnline } from "@/store/users/actions";
import { getCurrentUserId } from "@/store/users/selectors";

import { loadEnterprises } from "../organisation/enterprises";
import { request, toResult } from "../request";
import { signOutLocally, expectSessionEnd } from "./forceLogout";
import { getClientConfig, loadClientConfig } from "./general";

// Responses that open a session carry it in their headers, where the client reads it.

/** Sends a request, and dispatches an action when it starts and another one when it fails. */
export const trackRequest =
  <T>(
    started: RequestsAction["type"],
    failed: RequestsAction["type"],
    send: () => Promise<T>,
  ): Thunk<Promise<Result<T>>> =>
  async (dispatch) => {
    dispatch({ type: started });
    const result = await toResult(send());
    if (result.error) dispatch({ type: failed, error: result.error });
    return result;
  };

/** Makes the session's user the current one, loads the data that the app needs, and enters the user's enterprise. */
export const loadMe =
  (corpId?: string): Thunk<Promise<Result<true>>> =>
  (dispatch, getState) => {
    const session = Client1.getSession();
    const load = async () => {
      const user = await UserClient.getUserBySession(corpId);
      if (session !== Client1.getSession()) throw new Error("The session has ended.");
      if (user?.id) {
        // The sign-in screen also opens when the service is unreachable, so the previous user may not have signed out.
        const previousId = getCurrentUserId(getState());
        if (previousId && previousId !== user.id) {
          dispatch({ type: General.OFFLINE_STORE_PURGE, data: getStateForNextUser(getState()) });
        }
        dispatch(
          batchActions([
            { type: UserTypes.RECEIVED_MY_PROFILES, data: user },
            { type: UserTypes.RECEIVED_ME, data: user },
            { type: UserTypes.LOGIN_SUCCESS },
          ]),
        );
      }
      const [, , enterprises] = await Promise.all([
        dispatch(getClientConfig()),
        dispatch(getInviteList()),
        dispatch(loadEnterprises()),
        dispatch(getDesktopOnline()),
      ]);
      // Without this list, it is unknown whether the user belongs to an enterprise.
      if (enterprises.error) throw enterprises.error;
      return true as const;
    };
    // Catches other errors, too, such as a malformed response, because the calling screens must be able to go on.
    return toResult(load());
  };

const signIn =
  (send: () => Promise<{ id: Id }>): Thunk<Promise<Result<true>>> =>
  async (dispatch) => {
    const { error } = await dispatch(trackRequest(UserTypes.LOGIN_REQUEST, UserTypes.LOGIN_FAILURE, send));
    return error ? { error } : dispatch(loadMe());
  };

export const login = (phone: string, password: string, autoLogin?: boolean, deviceId?: string) =>
  signIn(() => UserClient.login(phone, password, autoLogin, deviceId));

export const loginByDdOauth = (corpId: string, authCode: string) =>
  signIn(() => OpenPlatformClient.loginByDdOauth({ corp_id: corpId, auth_code: authCode }));

export const loginByFeishuOauth = (authCode: string) =>
  signIn(() => OpenPlatformClient.loginByFeishuOauth(authCode));

/** Stores the new session for the next start of the app. */
export const handleSuccessfulLogin =
  (deviceToken?: string | null): Thunk<Promise<void>> =>
  async (dispatch) => {
    await dispatch(loadClientConfig());
    const url = Client1.getUrl();
    await setCSRFFromCookie(url);
    await setAppCredentials(deviceToken, Client1.getUserId(), Client1.getToken(), Client1.getCSRF(), url);
    dispatch({ type: GeneralTypes.RECEIVED_APP_CREDENTIALS, data: { url } });
  };

/** Signs up. If the phone has an account already, `signed` is true and the session belongs to that account. */
export const register = (phone: string, password: string, verifyCode: string) =>
  trackRequest(UserTypes.REGISTER_REQUEST, UserTypes.REGISTER_FAILURE, () =>
    UserClient.register(phone, password, verifyCode),
  );

/** Signs in by a code sent to the phone. */
export const loginPre =
  ({
    phone,
    verify_code,
    device_id = "web",
    agreed = true,
  }: {
    phone: string;
    verify_code: string;
    device_id?: string;
    agreed?: boolean;
  }) =>
  () =>
    toResult(UserClient.loginPre({ phone, verify_code, device_id, agreed }));

/** Sends a code to the phone; `smsType` is a value of `SMSType`. */
export const getVerifyCode =
  (phone: string, smsType: string): Thunk<Promise<Result<unknown>>> =>
  (dispatch) => {
    dispatch({ type: UserTypes.LOGIN_REQUEST });
    return toResult(UserClient.getVerifyCode(phone, smsType));
  };

export const isSigned = (phone: string) => () => toResult(UserClient.isSigned(phone));

/** These load the QR codes that users scan with the app of the other service to sign in. */
export const getWechatScanqrcode = () => () => toResult(OauthClient.getWechatScanqrcode());
export const getDingtalkScanqrcode = () => () => toResult(OauthClient.getDingtalkScanqrcode());

export const getWechatUserinfo = (code: string, deviceId: string) => () =>
  toResult(OauthClient.getWechatUserinfo(code, deviceId));
export const getDingtalkUserinfo = (tmpAuthCode: string, deviceId: string) => () =>
  toResult(OauthClient.getDingtalkUserinfo(tmpAuthCode, deviceId));
export const signInWithApple = (appleResponse: object, deviceId: string) => () =>
  toResult(OauthClient.signInWithApple(appleResponse, deviceId));
export const bindUser = (body: Parameters<typeof OauthClient.bindUser>[0]) => () =>
  toResult(OauthClient.bindUser(body));

export const getInviteList = () =>
  request(async (dispatch) => {
    dispatch({ type: UserTypes.LOGIN_REQUEST });
    const invites = await InviteClient.getInviteList();
    dispatch({ type: UserTypes.RECEIVED_INVITE_LIST, data: invites });
    return invites;
  }, getCurrentUserId);

export const getDesktopOnline = () =>
  request(async (dispatch) => {
    const online = await UserClient.getDesktopOnline();
    dispatch(receivedDesktopOnline(online));
    return online;
  }, getCurrentUserId);

/** Signs out, even if the service has already ended the session, but not when the service doesn't respond. */
export const logout = (): Thunk<Promise<Result<true>>> => async (dispatch) => {
  const session = Client1.getSession();
  const { error } = await expectSessionEnd(() =>
    dispatch(trackRequest(UserTypes.LOGOUT_REQUEST, UserTypes.LOGOUT_FAILURE, () => UserClient.logout())),
  );
  if (error && !isSessionRefused(error)) return { error };
  // When the response is late, somebody may have signed in again.
  if (session === Client1.getSession()) signOutLocally(dispatch);
  return { data: true };
};

/** Undoes a sign-in that the user has abandoned, at any stage: at the service, on this device and in the store. */
export const cancelSignIn = (): Thunk<void> => (dispatch, getState) => {
  const userId = Client1.getUserId();
  discardSession();
  if (!Client1.getToken()) return;
  void removeAppCredentials();
  if (userId && userId === getCurrentUserId(getState())) {
    dispatch({ type: General.OFFLINE_STORE_PURGE, data: getStateForNextUser(getState()) });
  }
};
