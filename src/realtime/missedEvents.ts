import { loadChannels, loadPostSummaryList } from "@/actions/messaging/channels";
import { addEventToPendingRequests } from "@/actions/newerEvents";
import type { UserDataItem } from "@/client/routes/system";
import { AppEventBus } from "@/common/appEventBus";
import { endsWithin } from "@/common/endsWithin";
import { makeYieldToMain } from "@/common/makeYieldToMain";
import type { RequestError } from "@/common/result";
import { WebsocketEvents } from "@/constants/domain";
import { MINUTE, SECOND } from "@/constants/general";
import type { Ms } from "@/records/common";
import type { Action } from "@/store/action";
import { logError } from "@/store/errors/logError";
import type { Dispatch, GetState, RootState } from "@/store/types";

import { DataActionWrapper } from "./dataActionWrapper";
import type { WebsocketMessage } from "./eventFamily";
import { handleEvent, handlerMap } from "./handlerMap";
import { loadWantedRecords } from "./loadWantedRecords";

/** How long live events wait for a slow request that the missed ones need. */
export const MAX_HOLD = 5 * SECOND;

const PAGE_SIZE = 500;
const MAX_RETRIES = 5;
const FIRST_RETRY_DELAY = SECOND / 5;

/** Whether the service refuses because the user no longer belongs to the enterprise, or the enterprise is gone. */
export const isEnterpriseInaccessible = ({ server_error_id: id }: RequestError) =>
  id === "invalid_authority" || id === "invalid_enterprise";

/**
 * Loads all items that were added to a queue after `since`, oldest first. `throwIfCancelled` throws when the result
 * is no longer needed.
 */
export async function loadQueue(
  loadPage: (from: Ms, size: number) => Promise<UserDataItem[]>,
  since: Ms,
  throwIfCancelled: () => void,
): Promise<UserDataItem[]> {
  const items: UserDataItem[] = [];
  let from = since + 1;
  let size = PAGE_SIZE;
  let failures = 0;
  for (;;) {
    let page;
    try {
      page = await loadPage(from, size);
    } catch (error) {
      throwIfCancelled();
      if (isEnterpriseInaccessible(error as RequestError) || failures === MAX_RETRIES) throw error;
      await new Promise((resolve) => setTimeout(resolve, FIRST_RETRY_DELAY * 2 ** failures++));
      continue;
    }
    throwIfCancelled();

    // The service may repeat the known items of the requested time, or begin after them.
    const countRequestedTime = (list: UserDataItem[]) =>
      list.filter((item) => item.update_at === from).length;
    const repeated = Math.min(countRequestedTime(items), countRequestedTime(page));
    for (const item of page.slice(repeated)) items.push(item);
    if (page.length < size) return items;

    const end = page.at(-1)!.update_at;
    // More items share one timestamp than fit on a page, so the next page must be larger.
    size = end === from ? size * 2 : PAGE_SIZE;
    from = end;
  }
}

interface CatchUpContext {
  dispatch: Dispatch;
  getState: GetState;
  throwIfCancelled: () => void;
  helloAt: Ms;
}

const isStoreChange = ({ event }: WebsocketMessage) => !!handlerMap[event]?.change;

/** Handles the events that do more than change the store, one by one. All other events must already be in the store. */
export async function handleSideEffectEvents(messages: WebsocketMessage[], dispatch: Dispatch) {
  const yieldToMain = makeYieldToMain();
  for (const message of messages) {
    // New people are loaded again, because missed events can have removed them from their departments.
    const isSkipped = message.isSilent && message.event !== WebsocketEvents.STAFFS_ADDED;
    if (isStoreChange(message) || isSkipped) continue;
    void dispatch(handleEvent(message));
    await yieldToMain();
  }
}

/**
 * Applies all changes to the store in one dispatch, together with `end`. The changes are computed on a copy of the
 * state, with pauses that keep the app responsive. When other data arrives in the meantime, the computation starts again,
 * the last time without pauses.
 */
export async function applyMissedEvents(
  messages: WebsocketMessage[],
  end: Action,
  { dispatch, getState, throwIfCancelled, helloAt }: CatchUpContext,
) {
  const yieldToMain = makeYieldToMain();
  const latestMessages = keepLatest(messages.filter(isStoreChange));
  let attempts = 0;
  const computeChanges = async (loaded: Action[]) => {
    const mayYield = ++attempts < 4;
    const wrapper = new DataActionWrapper(getState());
    wrapper.addActions(loaded);
    for (const message of latestMessages) {
      try {
        const change = handlerMap[message.event]!.change!;
        const result = change(message as WebsocketMessage<never>, wrapper.state);
        if (message.isSilent) result.appEvents = result.laterAppEvents = [];
        wrapper.add(result);
      } catch (error) {
        latestMessages.delete(message);
        void dispatch(logError(error as Error));
      }
      if (mayYield) await yieldToMain();
    }
    // An event may have removed what is there again, such as the channel of a user who was removed and then returned.
    wrapper.addActions(loaded);
    throwIfCancelled();
    return wrapper;
  };
  const commit = (result: DataActionWrapper) => {
    result.addActions([end]);
    result.sort();
    const state = result.mergeInto(getState());
    if (state) dispatch({ type: "CAUGHT_UP", data: state });
    return !!state;
  };

  let result = await computeChanges([]);
  const loaded = await loadWantedChannels(result, dispatch);
  throwIfCancelled();
  if (loaded.length) result = await computeChanges(loaded);
  for (const event of result.appEvents) AppEventBus.emit(...event);
  while (!commit(result)) result = await computeChanges(loaded);
  // Old responses that arrive from now on would undo the events. A request sent after an event includes it, so those in
  // flight need only recent events.
  for (const message of messages)
    if (message.event_date > helloAt - MINUTE) addEventToPendingRequests(message, replayEvents);
  for (const event of result.laterAppEvents) AppEventBus.emit(...event);
  // This requests the channels and summaries again, because the requests above may have failed.
  dispatch(loadWantedRecords(result.wantedIds));
}

/** Applies events again to a state that may already include them. Their requests are not repeated. */
export function replayEvents(state: RootState, messages: WebsocketMessage[]) {
  const wrapper = new DataActionWrapper(state);
  for (const message of keepLatest(messages.filter(isStoreChange))) {
    try {
      const { actions = [] } = handlerMap[message.event]!.change!(
        message as WebsocketMessage<never>,
        wrapper.state,
      );
      wrapper.addActions(actions);
    } catch {
      // The error was logged when the event arrived.
    }
  }
  wrapper.sort();
  return wrapper.state;
}

/** Drops the events that are superseded by a later one about the same subject. */
function keepLatest(messages: WebsocketMessage[]) {
  const latest = new Map<unknown, WebsocketMessage>();
  for (const message of messages) {
    const { getSubject, mergeData } = handlerMap[message.event]!;
    try {
      const subject = getSubject ? `${message.event} ${getSubject(message.data as never)}` : message;
      const earlier = mergeData && latest.get(subject);
      const data = earlier ? mergeData(earlier.data as never, message.data as never) : message.data;
      latest.delete(subject);
      latest.set(subject, { ...message, data });
    } catch {
      // An event with missing data is kept apart, so that its error affects no other event.
      latest.set(message, message);
    }
  }
  return new Set(latest.values());
}

/**
 * Loads the channels and summaries that the events need, and returns them as actions. After a failed or slow request,
 * they are left out and loaded later, because all live events wait in the meantime.
 */
async function loadWantedChannels(
  { state, wantedIds: { loadChannelIds = [], postSummaryChannelIds = [] } }: DataActionWrapper,
  dispatch: Dispatch,
): Promise<Action[]> {
  const loading = Promise.all([
    loadChannelIds.length && dispatch(loadChannels(loadChannelIds, false, state)),
    postSummaryChannelIds.length && dispatch(loadPostSummaryList(postSummaryChannelIds, false)),
  ]);
  if (!(await endsWithin(MAX_HOLD, loading))) return [];
  return (await loading).flatMap((load) => (load && load.actions) || []);
}
