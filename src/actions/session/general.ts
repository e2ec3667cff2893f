import { Client1 } from "@/client/client1";
import { AppEventBus } from "@/common/appEventBus";
import type { RequestError, Result } from "@/common/result";
import { GeneralTypes } from "@/constants/actionTypes";
import { General, HttpStatus } from "@/constants/general";
import { ViewTypes } from "@/constants/views";
import type { Action } from "@/store/action";
import { batchActions } from "@/store/batchActions";
import { getStateForClear, getStateForReset } from "@/store/resetStates";
import type { Thunk } from "@/store/types";
import { getCurrentUserId } from "@/store/users/selectors";
import { setServerUrl } from "@/store/views/actions";

import { once, toResult } from "../request";
import { forceLogoutIfNecessary } from "./forceLogout";

/** Sets the server for all further requests, and for pictures. */
export const chooseServer =
  (url: string): Thunk<void> =>
  (dispatch) => {
    Client1.setUrl(url);
    dispatch(setServerUrl(url));
  };

/** Loads the service's settings for clients, by name. */
export const getClientConfig =
  (): Thunk<Promise<Result<Record<string, string>>>> => async (dispatch, getState) => {
    const [session, token] = [Client1.getSession(), Client1.getToken()];
    dispatch({ type: GeneralTypes.CLIENT_CONFIG_REQUEST });
    const result = await toResult(Client1.getClientConfig());
    if (result.error) {
      // The service may have refused a token that it has renewed in the meantime.
      if (token === Client1.getToken()) forceLogoutIfNecessary(result.error, dispatch, getState, session);
      dispatch({ type: GeneralTypes.CLIENT_CONFIG_FAILURE, error: result.error });
    } else {
      dispatch(
        batchActions([
          { type: GeneralTypes.CLIENT_CONFIG_RECEIVED, data: result.data },
          { type: GeneralTypes.CLIENT_CONFIG_SUCCESS },
        ]),
      );
    }
    return result;
  };

/** Signs the user out if the session has ended, because the service then refuses its settings, too. */
export const checkSession = () => once("session", getClientConfig(), getCurrentUserId);

/** Like `getClientConfig`, but returns empty settings on failure, for callers that continue without them. */
export const loadClientConfig =
  (): Thunk<Promise<{ config: Record<string, string | undefined> }>> => async (dispatch) => {
    const { data: config = {} } = await dispatch(getClientConfig());
    return { config };
  };

const pingFailedText = "Cannot connect to the server. Please check your server URL and internet connection.";
const pingFailed = (): RequestError =>
  Object.assign(new Error(pingFailedText), {
    intl: { id: "mobile.server_ping_failed", defaultMessage: pingFailedText },
  });

/** Checks whether the server responds. */
export const getPing = (): Thunk<Promise<Result<{ status: string }>>> => async (dispatch) => {
  dispatch({ type: GeneralTypes.PING_REQUEST });
  const { data, error } = await toResult(Client1.ping());
  if (data?.status === HttpStatus.OK) {
    dispatch({ type: GeneralTypes.PING_SUCCESS, data });
    return { data };
  }
  const failure = error?.status_code === 401 ? error : pingFailed();
  dispatch({ type: GeneralTypes.PING_FAILURE, error: failure });
  return { error: failure };
};

/** Clears the result of `getPing`. */
export const resetPing = (): Action => ({ type: GeneralTypes.PING_RESET });

export const setAppState = (active: boolean): Action => ({
  type: GeneralTypes.RECEIVED_APP_STATE,
  data: active,
});

export const setDeviceToken = (token: string): Action => ({
  type: GeneralTypes.RECEIVED_APP_DEVICE_TOKEN,
  data: token,
});

export const setServerVersion = (version: string): Action => ({
  type: GeneralTypes.RECEIVED_SERVER_VERSION,
  data: version,
});

export const startDataCleanup = (): Action => ({ type: ViewTypes.DATA_CLEANUP });

/**
 * Clears the store except for the signed-in user and the user's unsent input, then restarts the app. `closeSocket` is
 * the action that closes the socket.
 */
export const purgeOfflineStore =
  (closeSocket: () => Thunk<unknown>): Thunk<Promise<void>> =>
  async (dispatch, getState) => {
    dispatch({ type: General.OFFLINE_STORE_PURGE, data: getStateForReset(getState()) });
    await dispatch(closeSocket());
    AppEventBus.emit("RESTART_APP");
  };

/** Clears the store while the app stays open. The caller reloads the data that it shows. */
export const clearStoreCache = (): Thunk<void> => (dispatch, getState) => {
  dispatch({ type: General.OFFLINE_STORE_PURGE, data: getStateForClear(getState()) });
};

// The functions below store nothing.

export const loadSystemTimestamp = () => () => toResult(Client1.loadSystemTimestamp());
export const logClientError = (message: string, level?: string) => () =>
  toResult(Client1.logClientError(message, level));
