/**
 * Follows the service's events. Live ones are handled as they come. Every connection begins with a "hello": what was
 * missed since the last event is then read from two queues, and live events wait until it is in the store.
 */
import { loadEnterprises } from "@/actions/messaging/enterprises";
import { loadUnconfirmedSendingNotices } from "@/actions/work/notices";
import { loadPerformanceTodoCount } from "@/actions/work/performances";
import { Client1 } from "@/client/client1";
import { AppEventBus } from "@/common/appEventBus";
import type { RequestError } from "@/common/result";
import { WebsocketEvents } from "@/constants/domain";
import { General, SECOND, SizePerPage } from "@/constants/general";
import { FileLogger } from "@/platform/fileLog";
import type { Ms } from "@/records/common";
import { getCurrentEnterpriseId } from "@/store/enterprise/selectors";
import { logError } from "@/store/errors/logError";
import type { LastEventAt } from "@/store/general/actions";
import { receivedLastEventAt } from "@/store/general/actions";
import { getLastEventAt } from "@/store/general/selectors";
import type { RootState, Thunk } from "@/store/types";

import type { WebsocketMessage } from "./eventFamily";
import { parseUserDataToWSMsg } from "./eventFamily";
import { handleEvent } from "./handlerMap";
import { applyMissedEvents, isRefusal, loadQueue } from "./missedEvents";

/** A catch-up that failed is repeated after this time, unless a new connection does it before. */
const REPEAT_AFTER = 30 * SECOND;

const SyncDataTracker = {
  running: false,
  newestHello: null as WebsocketMessage | null,
  /** Live events that arrived while a catch-up was running. */
  held: [] as WebsocketMessage[],
  /**
   * What a failed catch-up has left: the cursor stays at `since`, so that the next one finds all that is missing, and
   * with it the live events that were `handled` meanwhile.
   */
  gap: null as { since: LastEventAt; handled: Set<string> } | null,
  repetition: undefined as ReturnType<typeof setTimeout> | undefined,
};

/** A switch and a logout begin a new cursor, and leave the gap behind. */
function getGap(state: RootState) {
  const { gap } = SyncDataTracker;
  return gap?.since === getLastEventAt(state) ? gap : null;
}

const getKey = ({ event, event_date }: WebsocketMessage) => `${event_date} ${event}`;

/** Every event of the socket comes here. */
export const receiveEvent =
  (message: WebsocketMessage): Thunk<Promise<void>> =>
  async (dispatch) => {
    if (message.event === WebsocketEvents.HELLO) await dispatch(syncAfterHello(message));
    else if (SyncDataTracker.running) SyncDataTracker.held.push(message);
    else await dispatch(handleUserData(message));
  };

const syncAfterHello =
  (hello: WebsocketMessage): Thunk<Promise<void>> =>
  async (dispatch, getState) => {
    const tracker = SyncDataTracker;
    tracker.newestHello = hello;
    tracker.held.push(hello);
    // The connection broke during a catch-up: it goes on, and one more follows.
    if (tracker.running) return;

    tracker.running = true;
    clearTimeout(tracker.repetition);
    let last;
    do {
      last = tracker.newestHello;
      // Whatever fails, live events must not wait for ever.
      await dispatch(loadUserData(last.event_date)).catch((error) => dispatch(logError(error)));
    } while (last !== tracker.newestHello);
    tracker.running = false;

    const held = tracker.held.splice(0);
    for (const message of held) void dispatch(handleUserData(message, message === held.at(-1)));
    const repeat = () => getGap(getState()) && void dispatch(syncAfterHello(last));
    if (getGap(getState())) tracker.repetition = setTimeout(repeat, REPEAT_AFTER);
    void dispatch(loadPerformanceTodoCount());
  };

const handleUserData =
  (message: WebsocketMessage, writeCursor = true): Thunk<Promise<void>> =>
  (dispatch, getState) => {
    const at = message.event_date;
    const gap = getGap(getState());
    if (gap) gap.handled.add(getKey(message));
    else if (writeCursor) dispatch(receivedLastEventAt({ queueAt: at, overrideAt: at }));
    return dispatch(handleEvent(message));
  };

const loadUserData =
  (helloAt: Ms): Thunk<Promise<void>> =>
  async (dispatch, getState) => {
    const cursor = getLastEventAt(getState());
    const enterpriseId = getCurrentEnterpriseId(getState());
    const next = { queueAt: helloAt, overrideAt: helloAt };
    FileLogger.info("SyncData start! ", { lastEventAt: cursor, eventAt: helloAt });

    // After a start or a switch the screens have just loaded what they show.
    if (!cursor.queueAt) {
      void dispatch(loadUnconfirmedSendingNotices(0, SizePerPage.NoticeSize));
      dispatch(receivedLastEventAt(next));
      return;
    }
    if (!enterpriseId) return;

    // Until the end nothing else moves the cursor.
    const hasLeft = () => getLastEventAt(getState()) !== cursor;
    const stay = () => {
      if (hasLeft()) throw new Error("The enterprise was left.");
    };
    const { ASC } = General.USER_DATA_ORDER_UPDATE;
    AppEventBus.emit(General.MODIFY_SYNC_DATA_STATUS, true);
    try {
      const [queue, overrides] = await Promise.all([
        loadQueue((...page) => Client1.getUserDataQueues(enterpriseId, ...page, ASC), cursor.queueAt, stay),
        loadQueue(
          (...page) => Client1.getUserDataOverrides(enterpriseId, ...page, ASC),
          cursor.overrideAt,
          stay,
        ),
      ]);
      next.queueAt = Math.max(helloAt, queue.at(-1)?.update_at ?? 0);
      next.overrideAt = Math.max(helloAt, overrides.at(-1)?.update_at ?? 0);

      const missed = [...queue, ...overrides].map((item) => parseUserDataToWSMsg(item));
      const handled = getGap(getState())?.handled;
      const fresh = handled ? missed.filter((message) => !handled.has(getKey(message))) : missed;
      await applyMissedEvents(fresh, receivedLastEventAt(next), { dispatch, getState, stay });

      // What arrived live since the first hello can be in the queue too.
      const { held } = SyncDataTracker;
      const done = new Set(missed.filter((message) => message.event_date > held[0]!.event_date).map(getKey));
      SyncDataTracker.held = held.filter((message) => !done.has(getKey(message)));
      SyncDataTracker.gap = null;
      FileLogger.info("SyncData end! ", { nextLastEventAt: next });
    } catch (error) {
      if (hasLeft()) return;
      FileLogger.error("SyncData error! ", error);
      SyncDataTracker.gap = getGap(getState()) ?? { since: cursor, handled: new Set() };
      if (!isRefusal(error as RequestError)) return AppEventBus.emit(General.CHECK_CONNECTION);
      await dispatch(loadEnterprises());
      if (getCurrentEnterpriseId(getState()) !== enterpriseId) AppEventBus.emit(General.RESTART_APP);
    } finally {
      AppEventBus.emit(General.MODIFY_SYNC_DATA_STATUS, false);
    }
  };
