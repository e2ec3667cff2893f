/**
 * The building blocks of event families. Each file in events/ has a function per event that returns what the event
 * changes, and exports a table of these functions, which `handlerMap` merges with the others:
 *
 *     export const progressEvents: EventFamily = {
 *       [WebsocketEvents.STEP_UPDATED]: changes(({ data }) => ({ actions: [updateStep(data.step)] })),
 *     };
 */
import type { UserDataItem } from "@/client/routes/system";
import { AppEventBus, type AppEvent } from "@/common/appEventBus";
import type { Id, Ms } from "@/records/common";
import type { Action } from "@/store/action";
import { batchActions } from "@/store/batchActions";
import { getCurrentEnterpriseId } from "@/store/enterprise/selectors";
import type { RootState, Thunk } from "@/store/types";

import type { WantedIds } from "./loadWantedRecords";
import { loadWantedRecords } from "./loadWantedRecords";

/** An event of the service. `data` has the same form in live and in missed events. */
export interface WebsocketMessage<Data = unknown> {
  event: string;
  event_date: Ms;
  data: Data;
  broadcast: { omit_users: Record<string, boolean>; enterprise_id: Id; channel_id: Id; user_id: Id };
  seq: number;
  /** Whether the event only changes the store. It was already handled live, or is older than what the screens show. */
  isSilent?: boolean;
}

export const parseUserDataToWSMsg = (item: UserDataItem, seq = 0): WebsocketMessage => ({
  event: item.type,
  event_date: item.update_at,
  data: item.data,
  broadcast: {
    omit_users: {},
    enterprise_id: item.enterprise_id,
    channel_id: item.channel_id,
    user_id: item.user_id,
  },
  seq,
});

/** What an event changes. The inherited lists of ids name what else has to be loaded. */
export interface SyncEventResult extends WantedIds {
  /** Idempotent actions: they are applied again to responses that were in flight and may already include the event. */
  actions?: Action[];
  /** Emitted before the store changes, for screens that must act first. */
  appEvents?: AppEvent[];
  /** Emitted after the store has changed, for listeners that read the changes from the store. */
  laterAppEvents?: AppEvent[];
}

/** Returns what an event changes in the given state. Has no side effects. */
type EventChange<Data> = (message: WebsocketMessage<Data>, state: RootState) => SyncEventResult;

/** Some events name their enterprise only in `broadcast`. The id in their data is then missing or empty. */
export const getEnterpriseIdOf = ({ data, broadcast }: WebsocketMessage) =>
  (data as { enterprise_id?: Id }).enterprise_id || broadcast.enterprise_id;

export const isOfCurrentEnterprise = (message: WebsocketMessage, state: RootState) =>
  getEnterpriseIdOf(message) === getCurrentEnterpriseId(state);

interface EventEntry {
  /** Handles a live event. */
  handle: (message: WebsocketMessage<never>) => Thunk<unknown>;
  /**
   * Missed events with this function are applied to the store together; those without are handled one by one
   * afterwards. The function is also applied to responses that were in flight when the event arrived.
   */
  change?: EventChange<never>;
  /** For events that hold the complete state of a subject: of several missed ones, only the last counts. */
  getSubject?: (data: never) => unknown;
  /** Merges the data of an earlier event about the same subject into the later one. */
  mergeData?: (earlier: never, later: never) => unknown;
}

export type EventFamily = Record<string, EventEntry>;

export const changes = <Data>(
  change: EventChange<Data>,
  getSubject?: (data: Data) => unknown,
  mergeData?: (earlier: Data, later: Data) => Data,
): EventEntry => ({
  handle: (message: WebsocketMessage<Data>) => applyChange(change, message),
  change,
  getSubject,
  mergeData,
});

/** Like `changes`, but ignores the events of other enterprises. */
export const inCurrentEnterprise = <Data>(
  change: EventChange<Data>,
  getSubject?: (data: Data) => unknown,
): EventEntry =>
  changes(
    (message, state) => (isOfCurrentEnterprise(message, state) ? change(message, state) : {}),
    getSubject,
  );

export const applyChange =
  <Data>(change: EventChange<Data>, message: WebsocketMessage<Data>): Thunk<void> =>
  (dispatch, getState) => {
    const { actions = [], appEvents = [], laterAppEvents = [], ...wantedIds } = change(message, getState());
    for (const event of appEvents) AppEventBus.emit(...event);
    if (actions.length) dispatch(batchActions(actions));
    for (const event of laterAppEvents) AppEventBus.emit(...event);
    dispatch(loadWantedRecords(wantedIds));
  };
