import type { PostInputContent } from "@/constants/channelEvents";
import type { Id } from "@/records/common";
import type { ChannelPostSummary } from "@/records/messaging";
import type { Invite } from "@/records/organisation";

import type { RequestError } from "./result";

/** The removal of a task or objective that may be on the screen. */
export interface Removal {
  /** Whether only the user has left or was removed, while the task or objective still exists. */
  leaveFlag?: boolean;
  /** Whether this was the user's own action. */
  selfFlag?: boolean;
}

/** All app-wide events by name, with the type of their payload; undefined for events without one. */
export interface AppEvents {
  check_connection: undefined;
  config_changed: Record<string, string>;
  modify_sync_data_status: boolean;
  pop_notification: ChannelPostSummary | undefined;
  PURGE_APP: undefined;
  remove_objective: Removal & { objectiveId: Id };
  /** A new objective belongs to a year that is not loaded. */
  load_objective_year: { year: number };
  remove_tasks: Removal & { taskIds: Id[] };
  RESTART_APP: undefined;
  server_version_changed: string;
  /** The service has refused a request with status 401, perhaps because the session has ended. */
  session_refused: undefined;
  switch_to_complete_enterprise: undefined;
  NAVIGATION_RESET: undefined;
  NAVIGATION_CLOSE_MODAL: undefined;
  QELInit: undefined;
  /** Everyone who is invited to the current company and has not joined it. */
  UpdateInvites: Invite[];
  LOG_ERROR: RequestError;
  RECEIVED_QEL_INVITE: { invite?: Invite };
  RECEIVED_NEW_INVITE: undefined;
  SIGN_IN_CHANGED: undefined;
  /** The session is about to end, so everything that is being written must get into the store. */
  save_drafts: undefined;
  /** The id of the stepper that shows its buttons from now on. */
  ChangeStepperActive: string;

  // The following events are handled by the channel screen that the user sees.
  POST_INPUT_CONTENT: PostInputContent;
  insert_to_draft: string;
  /** Like `insert_to_draft`, but for a reply to a post. */
  insert_to_comment: string;
  "scroll-to-bottom": boolean | undefined;
  /** The id of the post that is selected first. */
  POST_MULTI_SELECT: number;
  POST_MULTI_SELECT_ID: { postId: number; selected: boolean };
}

export type AppEventName = keyof AppEvents;
type Payload<E extends AppEventName> = undefined extends AppEvents[E]
  ? [payload?: AppEvents[E]]
  : [payload: AppEvents[E]];
/** The name and the payload of an event. */
export type AppEvent = { [E in AppEventName]: [name: E, ...payload: Payload<E>] }[AppEventName];

type Listener<E extends AppEventName> = (payload: AppEvents[E]) => void;

const listeners = new Map<AppEventName, Set<Listener<never>>>();

/** App-wide events by name, for parts of the app that must not know each other. */
export const AppEventBus = {
  emit(...[name, payload]: AppEvent) {
    for (const listener of [...(listeners.get(name) ?? [])]) listener(payload as never);
  },

  /** Returns the function that ends the subscription. */
  on<E extends AppEventName>(name: E, listener: Listener<E>) {
    const eventListeners = listeners.get(name) ?? new Set();
    listeners.set(name, eventListeners.add(listener));
    return () => AppEventBus.off(name, listener);
  },

  off<E extends AppEventName>(name: E, listener: Listener<E>) {
    listeners.get(name)?.delete(listener);
  },
};
