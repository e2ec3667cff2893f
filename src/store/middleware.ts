import { Platform } from "react-native";
import type { Middleware as AnyMiddleware } from "redux";

import { cleanUrlForLogging } from "@/client/clientError";
import { rest } from "@/client/requests";
import { AppEventBus } from "@/common/appEventBus";
import type { RequestError } from "@/common/result";
import { GeneralTypes, UserTypes } from "@/constants/actionTypes";
import { DeviceTypes, ViewTypes } from "@/constants/views";
import { crashReporter } from "@/platform/crashReporter";
import { appBuild, appVersion } from "@/platform/deviceInfo";
import { PreferenceBucket } from "@/platform/deviceStorage";
import { findInCache } from "@/platform/files";

import type { Action } from "./action";
import { batchActions } from "./batchActions";
import { captureMessage, LOGGER_WARNING } from "./crashReports";
import { keepPending, type PostsState } from "./posts/reducer";
import type { StoredDocument } from "./storedDocument";
import { entitiesToText } from "./storedDocument";
import type { Dispatch, GetState, Thunk } from "./types";

type Next = (action: Action) => unknown;
type Middleware<A = Action> = (store: {
  dispatch: Dispatch;
  getState: GetState;
}) => (next: Next) => (action: A) => unknown;

/** Runs thunks. If a thunk rejects with a failed request, it resolves to `{ error }` instead. */
export const thunkMiddleware: Middleware<Action | Thunk<unknown>> = (store) => (next) => (action) => {
  if (typeof action !== "function") return next(action);
  const result = action(store.dispatch, store.getState) as Promise<unknown> | undefined;
  if (typeof result?.catch !== "function") return result;
  return result.catch((error: RequestError) => {
    if (!error?.url) throw error;
    const url = cleanUrlForLogging(rest.getUrl(), error.url);
    captureMessage(`Request failed: ${error.message} (${url})`, LOGGER_WARNING, store);
    return { error };
  });
};

/** Records the types of the latest actions for crash reports. */
export const breadcrumbMiddleware: Middleware = () => (next) => (action) => {
  crashReporter.addBreadcrumb({
    category: "store",
    message: action.type,
    ...("payload" in action &&
      Array.isArray(action.payload) && { data: { ...action.payload.map(({ type }) => type) } }),
  });
  return next(action);
};

/** Removes from the stored state what a new launch must not restore. */
export const cleanUpMiddleware: Middleware = () => (next) => (action) =>
  next(action.type === "persist/REHYDRATE" ? { ...action, payload: cleanUp(action.payload) } : action);

function cleanUp({ app, entities, websocket, ...others }: StoredDocument = {}): StoredDocument {
  // Messages and files are loaded again, page by page. Only unsent posts are kept, because they exist nowhere else.
  const { posts, files, ...keptEntities } = entities ?? {};
  return {
    ...others,
    app: { build: appBuild, version: appVersion, previousVersion: app?.version ?? "" },
    entities: posts ? { ...keptEntities, posts: findFiles(keepPending(posts)) } : keptEntities,
    websocket: { ...websocket, connected: false },
  };
}

/** Corrects the addresses of the files that are still to be sent. */
function findFiles(state: PostsState): PostsState {
  const posts = { ...state.posts };
  for (const [id, post] of Object.entries(posts)) {
    const { file } = post ?? {};
    if (!post || !file?.local_path) continue;
    posts[id] = { ...post, file: { ...file, local_path: findInCache(file.local_path) } };
  }
  return { ...state, posts };
}

const bucketTriggers = new Set<string>([
  DeviceTypes.CONNECTION_CHANGED,
  ViewTypes.DATA_CLEANUP,
  "persist/REHYDRATE",
  GeneralTypes.RECEIVED_APP_STATE,
  GeneralTypes.WEBSOCKET_CLOSED,
  GeneralTypes.WEBSOCKET_SUCCESS,
]);

/** Writes a copy of the entities, without the session, for the native share extension of iOS. */
export const bucketWriterMiddleware: Middleware = (store) => (next) => (action) => {
  if (bucketTriggers.has(action.type)) {
    const { entities, views } = store.getState();
    const url = entities.general.credentials.url || views.selectServer.serverUrl;
    const credentials = entities.users.currentUserId ? { url } : {};
    const text = entitiesToText({ ...entities, general: { ...entities.general, credentials } });
    PreferenceBucket.writeToFile("entities", text).catch(() => undefined);
  }
  return next(action);
};

/** Holds back plain actions until the stored state is restored, because restoring would overwrite their changes. */
export const actionBuffer: Middleware = () => (next) => {
  let pendingActions: Action[] | undefined = [];
  return (action) => {
    if (!pendingActions) return next(action);
    if (action.type !== "persist/REHYDRATE") {
      pendingActions.push(action);
      return action;
    }
    const result = next(action);
    // Actions that subscribers dispatch in the meantime are appended to `pendingActions`.
    while (pendingActions.length) next(batchActions(pendingActions.splice(0)));
    pendingActions = undefined;
    return result;
  };
};

const containsLogout = (action: Action): boolean =>
  action.type === UserTypes.LOGOUT_SUCCESS ||
  (action.type === "BATCHING_REDUCER.BATCH" && action.payload.some(containsLogout));

/** Notifies the navigation of a logout, after the state and all its subscribers have been updated. */
export const logoutMiddleware: Middleware = () => (next) => (action) => {
  const result = next(action);
  if (containsLogout(action)) setTimeout(() => AppEventBus.emit("NAVIGATION_RESET"), 0);
  return result;
};

/** Creates the middleware in the order in which actions pass through it. */
export const createMiddlewares = () =>
  [
    thunkMiddleware,
    breadcrumbMiddleware,
    cleanUpMiddleware,
    ...(Platform.OS === "ios" ? [bucketWriterMiddleware] : []),
    actionBuffer,
    logoutMiddleware,
  ] as AnyMiddleware[];
