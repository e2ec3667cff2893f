/**
 * How a family of events is written. Its file in events/ holds a function for each event, which tells what the event
 * changes, and exports their table, which `handlerMap` joins with the others:
 *
 *     export const stepEvents: EventFamily = {
 *       [WebsocketEvents.STEP_UPDATED]: changes(({ data }) => ({ actions: [updatedStep(data.step)] })),
 *     };
 */
import { loadChannels } from "@/actions/messaging/channels";
import { collectNewerEvents } from "@/actions/newerEvents";
import { once } from "@/actions/request";
import { retryUntilDone } from "@/actions/retryUntilDone";
import type { UserDataItem } from "@/client/routes/system";
import { AppEventBus, type AppEvent } from "@/common/appEventBus";
import type { Id, Ms } from "@/records/common";
import type { Action } from "@/store/action";
import { batchActions } from "@/store/batchActions";
import { getCurrentEnterpriseId } from "@/store/enterprise/selectors";
import type { RootState, Thunk } from "@/store/types";

import type { WantedIds } from "./loadWantedRecords";
import { loadWantedRecords } from "./loadWantedRecords";

/** What the service tells; `data` is the same for a live event and for one that was missed. */
export interface WebsocketMessage<Data = unknown> {
  event: string;
  event_date: Ms;
  data: Data;
  broadcast: { omit_users: Record<string, boolean>; enterprise_id: Id; channel_id: Id; user_id: Id };
  seq: number;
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

/** The lists of ids name what else has to be loaded. */
export interface SyncEventResult extends WantedIds {
  /** They come again over answers that were under way, which may know of the event: twice must be the same as once. */
  actions?: Action[];
  /** One more or one less: these come once. */
  counts?: Action[];
  /** For screens that must act before the store changes. */
  appEvents?: AppEvent[];
  /** For those who look for the changes in the store. */
  laterAppEvents?: AppEvent[];
  /** Channels that the store lacks: the function is asked again when they are there. */
  missingChannelIds?: Id[];
}

/** What an event changes, judged by the state that it finds. It does nothing by itself. */
type EventChange<Data> = (message: WebsocketMessage<Data>, state: RootState) => SyncEventResult;

export const getEnterpriseIdOf = ({ data, broadcast }: WebsocketMessage) =>
  (data as { enterprise_id?: Id }).enterprise_id ?? broadcast.enterprise_id;

export const isOfCurrentEnterprise = (message: WebsocketMessage, state: RootState) =>
  getEnterpriseIdOf(message) === getCurrentEnterpriseId(state);

interface EventEntry {
  /** What a live event does. */
  handle: (message: WebsocketMessage<never>) => Thunk<unknown>;
  /**
   * Missed events with it reach the store together; those without are handled one by one when that is done. It also
   * changes the answers that are under way when the event comes.
   */
  change?: EventChange<never>;
  /** Of several missed events that tell all there is to tell about one thing only the last one counts. */
  getSubject?: (data: never) => unknown;
  /** What such an event takes over from the one before. */
  join?: (earlier: never, later: never) => unknown;
}

export type EventFamily = Record<string, EventEntry>;

export const changes = <Data>(
  change: EventChange<Data>,
  getSubject?: (data: Data) => unknown,
  join?: (earlier: Data, later: Data) => Data,
): EventEntry => ({
  handle: (message: WebsocketMessage<Data>) => applyChange(change, message),
  change,
  getSubject,
  join,
});

/** The same for what concerns the current enterprise alone. */
export const inCurrentEnterprise = <Data>(change: EventChange<Data>): EventEntry =>
  changes<Data>((message, state) => (isOfCurrentEnterprise(message, state) ? change(message, state) : {}));

export const applyChange =
  <Data>(change: EventChange<Data>, message: WebsocketMessage<Data>): Thunk<Promise<void>> =>
  async (dispatch, getState) => {
    let result = change(message, getState());
    // While channels are loaded, later events come.
    const newer = collectNewerEvents();
    try {
      if (result.missingChannelIds?.length) {
        // The events behind this one must find what it has already told.
        dispatch(batchActions(result.actions ?? []));
        await dispatch(
          once(
            `channels/${result.missingChannelIds}`,
            retryUntilDone(loadChannels(result.missingChannelIds)),
          ),
        );
        result = change(message, getState());
      }
    } finally {
      newer.stop();
    }
    const { actions = [], counts = [], appEvents = [], laterAppEvents = [] } = result;
    for (const event of appEvents) AppEventBus.emit(...event);
    if (actions.length + counts.length) dispatch(newer.store(batchActions([...actions, ...counts])));
    for (const event of laterAppEvents) AppEventBus.emit(...event);
    dispatch(loadWantedRecords(result));
  };
