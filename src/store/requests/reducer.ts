import { combineReducers } from "redux";

import { FileTypes, GeneralTypes, PostTypes, UserTypes } from "@/constants/actionTypes";
import { RequestStatus } from "@/constants/domain";

import type { Action } from "../action";
import { reduceNextState } from "../reducerHelpers";

export interface RequestState {
  status: (typeof RequestStatus)[keyof typeof RequestStatus];
  /** The error of the last failure. It is kept until a new attempt has ended. */
  error: unknown;
}

const initialState: RequestState = { status: RequestStatus.NOT_STARTED, error: null };
const cancelled: RequestState = { status: RequestStatus.CANCELLED, error: null };

/** Creates a reducer that tracks one request. `others` maps further action types to the state that they set. */
const makeRequestReducer =
  (request: string, success: string, failure: string, others: Record<string, RequestState> = {}) =>
  (state = initialState, action: Action): RequestState => {
    const next = (changes: Partial<RequestState>) => reduceNextState({ ...state, ...changes }, state);
    switch (action.type) {
      case request:
        return next({ status: RequestStatus.STARTED });
      case success:
        return next({ status: RequestStatus.SUCCESS, error: null });
      case failure:
        return next({ status: RequestStatus.FAILURE, error: "error" in action ? action.error : null });
      default:
        return others[action.type] ? next(others[action.type]!) : state;
    }
  };

/** Converts a translatable error to a plain object, any other error to its message: the store holds no `Error`. */
function toPlainError(error: unknown) {
  if (!(error instanceof Error)) return error;
  return "intl" in error && error.intl ? { ...error } : error.message;
}

/** Like `makeRequestReducer`, for an upload, which can be canceled. */
export function handleUploadFilesRequest(request: string, success: string, failure: string, cancel: string) {
  const reduceRequest = makeRequestReducer(request, success, failure, { [cancel]: cancelled });
  return (state: RequestState | undefined, action: Action) =>
    reduceRequest(
      state,
      action.type === failure && "error" in action
        ? ({ ...action, error: toPlainError(action.error) } as Action)
        : action,
    );
}

export const reducer = combineReducers({
  files: combineReducers({
    uploadFiles: handleUploadFilesRequest(
      FileTypes.UPLOAD_FILES_REQUEST,
      FileTypes.UPLOAD_FILES_SUCCESS,
      FileTypes.UPLOAD_FILES_FAILURE,
      FileTypes.UPLOAD_FILES_CANCEL,
    ),
  }),
  general: combineReducers({
    server: makeRequestReducer(
      GeneralTypes.PING_REQUEST,
      GeneralTypes.PING_SUCCESS,
      GeneralTypes.PING_FAILURE,
      {
        [GeneralTypes.PING_RESET]: initialState,
      },
    ),
    config: makeRequestReducer(
      GeneralTypes.CLIENT_CONFIG_REQUEST,
      GeneralTypes.CLIENT_CONFIG_SUCCESS,
      GeneralTypes.CLIENT_CONFIG_FAILURE,
    ),
    dataRetentionPolicy: makeRequestReducer(
      GeneralTypes.DATA_RETENTION_POLICY_REQUEST,
      GeneralTypes.DATA_RETENTION_POLICY_SUCCESS,
      GeneralTypes.DATA_RETENTION_POLICY_FAILURE,
    ),
    websocket: makeRequestReducer(
      GeneralTypes.WEBSOCKET_REQUEST,
      GeneralTypes.WEBSOCKET_SUCCESS,
      GeneralTypes.WEBSOCKET_FAILURE,
      { [GeneralTypes.WEBSOCKET_CLOSED]: initialState },
    ),
    redirectLocation: makeRequestReducer(
      GeneralTypes.REDIRECT_LOCATION_REQUEST,
      GeneralTypes.REDIRECT_LOCATION_SUCCESS,
      GeneralTypes.REDIRECT_LOCATION_FAILURE,
    ),
  }),
  posts: combineReducers({
    createPost: makeRequestReducer(
      PostTypes.CREATE_POST_REQUEST,
      PostTypes.CREATE_POST_SUCCESS,
      PostTypes.CREATE_POST_FAILURE,
      { [PostTypes.CREATE_POST_RESET_REQUEST]: initialState },
    ),
    editPost: makeRequestReducer(
      PostTypes.EDIT_POST_REQUEST,
      PostTypes.EDIT_POST_SUCCESS,
      PostTypes.EDIT_POST_FAILURE,
    ),
    getPostThread: makeRequestReducer(
      PostTypes.GET_POST_THREAD_REQUEST,
      PostTypes.GET_POST_THREAD_SUCCESS,
      PostTypes.GET_POST_THREAD_FAILURE,
    ),
  }),
  users: combineReducers({
    checkMfa: makeRequestReducer(
      UserTypes.CHECK_MFA_REQUEST,
      UserTypes.CHECK_MFA_SUCCESS,
      UserTypes.CHECK_MFA_FAILURE,
      {
        [UserTypes.LOGOUT_SUCCESS]: initialState,
      },
    ),
    login: makeRequestReducer(UserTypes.LOGIN_REQUEST, UserTypes.LOGIN_SUCCESS, UserTypes.LOGIN_FAILURE, {
      [UserTypes.LOGOUT_SUCCESS]: initialState,
    }),
    logout: makeRequestReducer(UserTypes.LOGOUT_REQUEST, UserTypes.LOGOUT_SUCCESS, UserTypes.LOGOUT_FAILURE, {
      [UserTypes.RESET_LOGOUT_STATE]: initialState,
    }),
    autoCompleteUsers: makeRequestReducer(
      UserTypes.AUTOCOMPLETE_USERS_REQUEST,
      UserTypes.AUTOCOMPLETE_USERS_SUCCESS,
      UserTypes.AUTOCOMPLETE_USERS_FAILURE,
    ),
    updateMe: makeRequestReducer(
      UserTypes.UPDATE_ME_REQUEST,
      UserTypes.UPDATE_ME_SUCCESS,
      UserTypes.UPDATE_ME_FAILURE,
    ),
  }),
});
