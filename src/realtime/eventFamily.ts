/**
 * How a family of events is written. Its file in events/ holds a function for each event, which tells what the event
 * changes, and exports their table, which `handlerMap` joins with the others:
 *
 *     export const stepEvents: EventFamily = {
 *       [WebsocketEvents.STEP_UPDATED]: changes(({ data }) => ({ actions: [updatedStep(data.step)] })),
 *     };
 */
import { loadChannels, loadPostSummaryList } from "@/actions/messaging/channels";
import { getEnterprisePostSummaries } from "@/actions/messaging/posts";
import { loadStaffViewsIfNeed } from "@/actions/organisation/staffs";
import { once } from "@/actions/request";
import { loadObjectiveDetails, loadObjectiveTree } from "@/actions/work/objectives";
import type { UserDataItem } from "@/client/routes/system";
import { AppEventBus, type AppEvent } from "@/common/appEventBus";
import type { Id, Ms } from "@/records/common";
import type { Action } from "@/store/action";
import { batchActions } from "@/store/batchActions";
import { getCurrentEnterpriseId } from "@/store/enterprise/selectors";
import type { RootState, Thunk } from "@/store/types";

import { insist } from "./insist";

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

export interface SyncEventResult {
  /** They come again over answers that were under way, which may know of the event: twice must be the same as once. */
  actions?: Action[];
  /** One more or one less: these come once. */
  counts?: Action[];
  /** For screens that must act before the store changes. */
  appEvents?: AppEvent[];
  /** Channels that the store lacks: the function is asked again when they are there. */
  missingChannelIds?: Id[];
  /** What else has to be loaded. */
  loadChannelIds?: Id[];
  postSummaryChannelIds?: Id[];
  needLoadMemberIds?: Id[];
  /** Posts of the user that others have read: how many have not is asked for. */
  recountedPosts?: { channel_id: Id; post_id: number }[];
  /** Objectives that must be loaded with all below them. */
  objectiveTreeIds?: Id[];
  /** Objectives of which only the records must be loaded. */
  objectiveIds?: Id[];
  /** Companies whose unread totals have changed. */
  totalsOfEnterpriseIds?: Id[];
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
export const changesHere = <Data>(change: EventChange<Data>): EventEntry =>
  changes<Data>((message, state) => (isOfCurrentEnterprise(message, state) ? change(message, state) : {}));

export const applyChange =
  <Data>(change: EventChange<Data>, message: WebsocketMessage<Data>): Thunk<Promise<void>> =>
  async (dispatch, getState) => {
    let result = change(message, getState());
    if (result.missingChannelIds?.length) {
      // The events behind this one must find what it has already told.
      dispatch(batchActions(result.actions ?? []));
      await dispatch(
        once(`channels/${result.missingChannelIds}`, insist(loadChannels(result.missingChannelIds))),
      );
      result = change(message, getState());
    }
    const { actions = [], counts = [], appEvents = [], loadChannelIds, postSummaryChannelIds } = result;
    for (const event of appEvents) AppEventBus.emit(...event);
    if (actions.length + counts.length) dispatch(batchActions([...actions, ...counts]));
    if (loadChannelIds?.length) void dispatch(insist(loadChannels(loadChannelIds)));
    if (postSummaryChannelIds?.length) void dispatch(insist(loadPostSummaryList(postSummaryChannelIds)));
    dispatch(loadBeside(result));
  };

/** What events ask for beside their own changes, whether they are live or were missed. */
export const loadBeside =
  ({
    needLoadMemberIds,
    objectiveTreeIds = [],
    objectiveIds,
    totalsOfEnterpriseIds,
  }: SyncEventResult): Thunk<void> =>
  (dispatch) => {
    if (needLoadMemberIds?.length)
      void dispatch(once(`staffs/${needLoadMemberIds}`, insist(loadStaffViewsIfNeed(needLoadMemberIds))));
    for (const id of objectiveTreeIds) void dispatch(insist(loadObjectiveTree(id)));
    if (objectiveIds?.length) void dispatch(insist(loadObjectiveDetails(objectiveIds)));
    if (totalsOfEnterpriseIds?.length)
      void dispatch(insist(getEnterprisePostSummaries(totalsOfEnterpriseIds)));
  };
