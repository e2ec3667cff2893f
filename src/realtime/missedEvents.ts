import { loadChannels, loadPostSummaryList } from "@/actions/messaging/channels";
import type { UserDataItem } from "@/client/routes/system";
import { AppEventBus } from "@/common/appEventBus";
import { makeYieldToMain } from "@/common/makeYieldToMain";
import type { RequestError } from "@/common/result";
import { isPermanentError } from "@/common/result";
import { SECOND } from "@/constants/general";
import type { Ms } from "@/records/common";
import type { Action } from "@/store/action";
import { logError } from "@/store/errors/logError";
import type { Dispatch, GetState, RootState } from "@/store/types";

import { DataActionWrapper } from "./dataActionWrapper";
import type { WebsocketMessage } from "./eventFamily";
import { handleEvent, handlerMap } from "./handlerMap";
import type { WantedIds } from "./loadWantedRecords";
import { loadWantedRecords } from "./loadWantedRecords";

const PAGE_SIZE = 500;
const RETRIES = 5;
const FIRST_PAUSE = SECOND / 5;

/** The user no longer belongs to the enterprise, or it is gone. */
export const isEnterpriseInaccessible = ({ server_error_id: id }: RequestError) =>
  id === "invalid_authority" || id === "invalid_enterprise";

/** All that came into a queue after the given time, the oldest first. `stay` throws once nobody needs it any more. */
export async function loadQueue(
  loadPage: (from: Ms, size: number) => Promise<UserDataItem[]>,
  since: Ms,
  stay: () => void,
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
      stay();
      if (isEnterpriseInaccessible(error as RequestError) || failures === RETRIES) throw error;
      await new Promise((resolve) => setTimeout(resolve, FIRST_PAUSE * 2 ** failures++));
      continue;
    }
    stay();

    // It begins with the items of the time at which the last page has ended.
    const known = items.filter((item) => item.update_at === from).length;
    for (const item of page.slice(known)) items.push(item);
    if (page.length < size) return items;

    const end = page.at(-1)!.update_at;
    // There are more of one time than fit on a page.
    size = end === from ? size * 2 : PAGE_SIZE;
    from = end;
  }
}

interface CatchUp {
  dispatch: Dispatch;
  getState: GetState;
  stay: () => void;
}

const isStoreChange = ({ event }: WebsocketMessage) => !!handlerMap[event]?.change;

/** Those that do more than change the store, one by one. The others must be in the store already. */
export async function handleSideEffectEvents(messages: WebsocketMessage[], dispatch: Dispatch) {
  const pause = makeYieldToMain();
  for (const message of messages) {
    if (isStoreChange(message)) continue;
    void dispatch(handleEvent(message));
    await pause();
  }
}

/**
 * All changes reach the store in one dispatch, `end` with them. They are worked out in short stretches on a copy of the
 * state; when the user changes the same things meanwhile it all begins anew, the last time without a break.
 */
export async function applyMissedEvents(
  messages: WebsocketMessage[],
  end: Action,
  { dispatch, getState, stay }: CatchUp,
) {
  const pause = makeYieldToMain();
  const counting = keepLatest(messages.filter(isStoreChange));
  let tries = 0;
  const computeChanges = async (loaded: Action[]) => {
    const mayYield = ++tries < 4;
    const wrapper = new DataActionWrapper(getState());
    wrapper.addActions(loaded);
    for (const message of counting) {
      try {
        const change = handlerMap[message.event]!.change!;
        wrapper.add(change(message as WebsocketMessage<never>, wrapper.state));
      } catch (error) {
        counting.delete(message);
        void dispatch(logError(error as Error));
      }
      if (mayYield) await pause();
    }
    stay();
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
  const loaded = await loadWantedChannels(result.wanted, dispatch);
  stay();
  if (loaded.length) result = await computeChanges(loaded);
  for (const event of result.appEvents) AppEventBus.emit(...event);
  while (!commit(result)) result = await computeChanges(loaded);
  for (const event of result.laterAppEvents) AppEventBus.emit(...event);
  // These two are in the store by now.
  dispatch(loadWantedRecords({ ...result.wanted, loadChannelIds: [], postSummaryChannelIds: [] }));
}

/** For a state that may be newer than these events: what they count and what they load is done already. */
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
      // It was logged when it came.
    }
  }
  wrapper.sort();
  return wrapper.state;
}

/** Without those that a later one about the same thing has overtaken. */
function keepLatest(messages: WebsocketMessage[]) {
  const latest = new Map<unknown, WebsocketMessage>();
  for (const message of messages) {
    const { getSubject, join } = handlerMap[message.event]!;
    try {
      const subject = getSubject ? `${message.event} ${getSubject(message.data as never)}` : message;
      const earlier = join && latest.get(subject);
      const data = earlier ? join(earlier.data as never, message.data as never) : message.data;
      latest.delete(subject);
      latest.set(subject, { ...message, data });
    } catch {
      // An event with a hole in it is tried by itself, where it harms no other.
      latest.set(message, message);
    }
  }
  return new Set(latest.values());
}

/** The channels and summaries that the events ask for, as actions. Those that the service refuses are left out. */
async function loadWantedChannels(
  { loadChannelIds = [], postSummaryChannelIds = [] }: WantedIds,
  dispatch: Dispatch,
): Promise<Action[]> {
  const loads = await Promise.all([
    loadChannelIds.length && dispatch(loadChannels(loadChannelIds, false)),
    postSummaryChannelIds.length && dispatch(loadPostSummaryList(postSummaryChannelIds, false)),
  ]);
  return loads.flatMap((load) => {
    if (load && load.error && !isPermanentError(load.error)) throw load.error;
    return (load && load.actions) || [];
  });
}
