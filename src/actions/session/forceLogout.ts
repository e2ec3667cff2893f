import { Client1 } from "@/client/client1";
import { removeAppCredentials } from "@/client/storedSession";
import { AppEventBus } from "@/common/appEventBus";
import { isSessionRefused, type RequestError } from "@/common/result";
import { UserTypes } from "@/constants/actionTypes";
import { alert } from "@/navigation/alert";
import { arrToIdProfileRecord } from "@/store/dataHelpers";
import { getUnsentPosts } from "@/store/posts/selectors";
import { getStaffListInfo } from "@/store/staffs/selectors";
import type { Dispatch, GetState, Thunk } from "@/store/types";
import { getCurrentUserId } from "@/store/users/selectors";
import { handlePostDraftChanged } from "@/store/views/actions";
import { getChannelDraft } from "@/store/views/selectors";

let pendingSessionEnd: Promise<unknown> | undefined;

/**
 * Runs an action that may end the session on purpose, such as a sign-in with a new password. If the service reports the
 * end of the session in the meantime, the user is not signed out before the outcome is known.
 */
export function expectSessionEnd<T>(run: () => Promise<T>): Promise<T> {
  const running = run();
  const release = () => {
    if (pendingSessionEnd === sessionEnd) pendingSessionEnd = undefined;
  };
  const sessionEnd: Promise<unknown> = running.then(release, release);
  pendingSessionEnd = sessionEnd;
  return running;
}

/** Signs out on this device only. The app's logout handling clears the caches. */
export function signOutLocally(dispatch: Dispatch): void {
  void removeAppCredentials();
  dispatch({ type: UserTypes.LOGOUT_SUCCESS, data: {} });
}

/** Moves the texts that were not sent yet to the user's drafts, which outlive the session. */
const saveUnsentTextsAsDrafts = (): Thunk<void> => (dispatch, getState) => {
  const state = getState();
  for (const { channel_id, message, mention_ids = [], file } of getUnsentPosts(state).reverse()) {
    if (file) continue;
    const draft = getChannelDraft(getState(), channel_id);
    const mentioned = arrToIdProfileRecord(
      getStaffListInfo(state, mention_ids).staffList,
      (staff) => staff.user_id,
    );
    dispatch(
      handlePostDraftChanged(channel_id, {
        message: draft.message ? `${message}\n${draft.message}` : message,
        mentionIds: new Set([...mention_ids, ...draft.mentionIds]),
        membersMap: { ...mentioned, ...draft.membersMap },
      }),
    );
  }
};

/** Signs out after the service has ended `session`, a value of `getSession`. A session opened since continues. */
export function forceLogout(dispatch: Dispatch, session: number): void {
  if (pendingSessionEnd) return void pendingSessionEnd.then(() => forceLogout(dispatch, session));
  if (session !== Client1.getSession()) return;
  // The text being written must be saved first: saved later, it would overwrite the unsent texts in its draft.
  AppEventBus.emit("save_drafts");
  dispatch(saveUnsentTextsAsDrafts());
  signOutLocally(dispatch);
  Client1.setUrl("");
  alert("登录已失效，请重新登录");
}

/** Signs the user out when a request is refused that every valid session may send: the session has ended. */
export function forceLogoutIfNecessary(
  error: RequestError,
  dispatch: Dispatch,
  getState: GetState,
  session: number,
): void {
  // A wrong password is refused with the same status.
  if (!isSessionRefused(error) || !error.url || error.url.includes("/login")) return;
  if (getCurrentUserId(getState())) forceLogout(dispatch, session);
}
