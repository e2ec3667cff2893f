import { Client1 } from "@/client/client1";
import type { RequestError } from "@/common/result";
import { UserTypes } from "@/constants/actionTypes";
import type { Dispatch, GetState } from "@/store/types";
import { getCurrentUserId } from "@/store/users/selectors";

/** Signs out on this device alone. What is stored and cached goes with the app's logout handling. */
export function forceLogout(dispatch: Dispatch): void {
  Client1.setToken("");
  Client1.setUserId("");
  Client1.setUrl("");
  Client1.setCSRF("");
  dispatch({ type: UserTypes.LOGOUT_SUCCESS, data: {} });
}

/** For requests that every valid session may send: when one is refused, the session has ended. */
export function forceLogoutIfNecessary(error: RequestError, dispatch: Dispatch, getState: GetState): void {
  // A wrong password is refused with the same status.
  if (error.status_code !== 401 || !error.url || error.url.includes("/login")) return;
  if (getCurrentUserId(getState())) forceLogout(dispatch);
}
