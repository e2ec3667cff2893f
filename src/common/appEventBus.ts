import type { ErrorTypes } from "@/constants/actionTypes";
import type { ChannelEvents, PostInputContent } from "@/constants/channelEvents";
import type { Objectives } from "@/constants/domain";
import type { EventLabel, General } from "@/constants/general";
import type { NavigationTypes, ViewTypes } from "@/constants/views";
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

/** What goes with each app-wide event; undefined: nothing. */
export interface AppEvents {
  [General.CHECK_CONNECTION]: undefined;
  [General.CONFIG_CHANGED]: Record<string, string>;
  [General.MODIFY_SYNC_DATA_STATUS]: boolean;
  [General.POP_NOTIFICATION]: ChannelPostSummary | undefined;
  [General.PURGE_APP]: undefined;
  [General.REMOVE_OBJECTIVE]: Removal & { objectiveId: Id };
  /** The first objective of a year that was not loaded. */
  [Objectives.EVENT.LOAD_OBJECTIVE_YEAR]: { year: number };
  [General.REMOVE_TASKS]: Removal & { taskIds: Id[] };
  [General.RESTART_APP]: undefined;
  [General.SERVER_VERSION_CHANGED]: string;
  [General.SWITCH_TO_COMPLETE_ENTERPRISE]: undefined;
  [NavigationTypes.NAVIGATION_RESET]: undefined;
  [NavigationTypes.NAVIGATION_CLOSE_MODAL]: undefined;
  [EventLabel.QELInit]: undefined;
  /** All who are invited to the current company and have not joined it. */
  [EventLabel.UpdateInvites]: Invite[];
  [ErrorTypes.LOG_ERROR]: RequestError;
  [ViewTypes.RECEIVED_QEL_INVITE]: { invite?: Invite };
  [ViewTypes.RECEIVED_NEW_INVITE]: undefined;
  SIGN_IN_CHANGED: undefined;
  /** The number whose buttons show from now on, by its id. */
  ChangeStepperActive: string;

  // The channel screen that the user sees obeys.
  [ChannelEvents.POST_INPUT_CONTENT]: PostInputContent;
  [ChannelEvents.INSERT_TO_DRAFT]: string;
  [ChannelEvents.SCROLL_TO_BOTTOM]: boolean | undefined;
  /** The post that is chosen first. */
  [ChannelEvents.POST_MULTI_SELECT]: number;
  [ChannelEvents.POST_MULTI_SELECT_ID]: { postId: number; selected: boolean };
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
