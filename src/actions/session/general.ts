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
import { setServerUrl } from "@/store/views/actions";

import { toResult } from "../request";
import { forceLogoutIfNecessary } from "./forceLogout";

/** Where requests go from now on, and where pictures are looked for. */
export const chooseServer =
  (url: string): Thunk<void> =>
  (dispatch) => {
    Client1.setUrl(url);
    dispatch(setServerUrl(url));
  };

/** The service's settings for clients, by name. */
export const getClientConfig =
  (): Thunk<Promise<Result<Record<string, string>>>> => async (dispatch, getState) => {
    const session = Client1.getSession();
    dispatch({ type: GeneralTypes.CLIENT_CONFIG_REQUEST });
    const result = await toResult(Client1.getClientConfig());
    if (result.error) {
      forceLogoutIfNecessary(result.error, dispatch, getState, session);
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

/** The same for callers that go on without it. */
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

/** Whether the server answers. */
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

/** As if the server had never been asked. */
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
 * Empties the store but for the signed-in user and what he has written, and starts the app anew. `closeSocket` is the
 * socket's own action.
 */
export const purgeOfflineStore =
  (closeSocket: () => Thunk<unknown>): Thunk<Promise<void>> =>
  async (dispatch, getState) => {
    dispatch({ type: General.OFFLINE_STORE_PURGE, data: getStateForReset(getState()) });
    await dispatch(closeSocket());
    AppEventBus.emit("RESTART_APP");
  };

/** Empties the store while the user goes on working; the caller loads again what it shows. */
export const clearStoreCache = (): Thunk<void> => (dispatch, getState) => {
  dispatch({ type: General.OFFLINE_STORE_PURGE, data: getStateForClear(getState()) });
};

// What follows only asks the service; nothing is kept.

export const loadSystemTimestamp = () => () => toResult(Client1.loadSystemTimestamp());
export const logClientError = (message: string, level?: string) => () =>
  toResult(Client1.logClientError(message, level));
