import type { PostInputContent } from "@/constants/channelEvents";
import type { Id } from "@/records/common";
import type { ChannelPostSummary } from "@/records/messaging";
import type { Invite } from "@/records/organisation";

import type { RequestError } from "./result";

/** What was removed while somebody may look at it. */
export interface Removal {
  /** The user has left or was removed; the task or objective itself lives on. */
  leaveFlag?: boolean;
  /** He did it himself. */
  selfFlag?: boolean;
}

/** All app-wide events by the names that are written where they are used, and what goes with each; undefined: nothing. */
export interface AppEvents {
  check_connection: undefined;
  config_changed: Record<string, string>;
  modify_sync_data_status: boolean;
  pop_notification: ChannelPostSummary | undefined;
  PURGE_APP: undefined;
  remove_objective: Removal & { objectiveId: Id };
  /** The first objective of a year that was not loaded. */
  load_objective_year: { year: number };
  remove_tasks: Removal & { taskIds: Id[] };
  RESTART_APP: undefined;
  server_version_changed: string;
  switch_to_complete_enterprise: undefined;
  NAVIGATION_RESET: undefined;
  NAVIGATION_CLOSE_MODAL: undefined;
  QELInit: undefined;
  /** All who are invited to the current company and have not joined it. */
  UpdateInvites: Invite[];
  LOG_ERROR: RequestError;
  RECEIVED_QEL_INVITE: { invite?: Invite };
  RECEIVED_NEW_INVITE: undefined;
  SIGN_IN_CHANGED: undefined;
  /** The session is about to end: what is being written must be in the store. */
  save_drafts: undefined;
  /** The number whose buttons show from now on, by its id. */
  ChangeStepperActive: string;

  // The channel screen that the user sees obeys.
  POST_INPUT_CONTENT: PostInputContent;
  insert_to_draft: string;
  /** The same for an answer to a post. */
  insert_to_comment: string;
  "scroll-to-bottom": boolean | undefined;
  /** The post that is chosen first. */
  POST_MULTI_SELECT: number;
  POST_MULTI_SELECT_ID: { postId: number; selected: boolean };
}

export type AppEventName = keyof AppEvents;
type Payload<E extends AppEventName> = undefined extends AppEvents[E]
  ? [payload?: AppEvents[E]]
  : [payload: AppEvents[E]];
/** An event that is passed on: its name, then what goes with it. */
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
    const ofName = listeners.get(name) ?? new Set();
    listeners.set(name, ofName.add(listener));
    return () => AppEventBus.off(name, listener);
  },

  off<E extends AppEventName>(name: E, listener: Listener<E>) {
    listeners.get(name)?.delete(listener);
  },
};
