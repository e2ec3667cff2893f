/**
 * Follows the service's events. Live ones are handled as they come. Every connection begins with a "hello": what was
 * missed since the last event is then read from two queues, and live events wait until it is in the store.
 */
import { getEnterprisePostSummaries } from "@/actions/messaging/postReading";
import { addEventToPendingRequests } from "@/actions/newerEvents";
import { loadEnterprises } from "@/actions/organisation/enterprises";
import { retryUntilDone, retryAllNow } from "@/actions/retryUntilDone";
import { loadSystemTimestamp } from "@/actions/session/general";
import { loadUnconfirmedSendingNotices } from "@/actions/work/notices";
import { loadPerformanceTodoCount } from "@/actions/work/performances";
import { Client1 } from "@/client/client1";
import { AppEventBus } from "@/common/appEventBus";
import type { RequestError } from "@/common/result";
import { WebsocketEvents } from "@/constants/domain";
import { General, MINUTE, SECOND, SizePerPage } from "@/constants/general";
import { FileLogger } from "@/platform/fileLog";
import type { Id, Ms } from "@/records/common";
import { getCurrentEnterpriseId, getEnterpriseIds, getEnterpriseVisit } from "@/store/enterprise/selectors";
import { logError } from "@/store/errors/logError";
import type { LastEventAt } from "@/store/general/actions";
import { receivedLastEventAt } from "@/store/general/actions";
import { getLastEventAt } from "@/store/general/selectors";
import type { RootState, Thunk } from "@/store/types";

import type { WebsocketMessage } from "./eventFamily";
import { parseUserDataToWSMsg } from "./eventFamily";
import { handleEvent } from "./handlerMap";
import {
  applyMissedEvents,
  handleSideEffectEvents,
  isEnterpriseInaccessible,
  loadQueue,
  replayEvents,
} from "./missedEvents";
import { normalizeEvent } from "./normalizeEvent";

/** A catch-up that failed is repeated after this time and then ever later, unless a new connection does it before. */
const FIRST_RETRY_DELAY = 5 * SECOND;
const MAX_RETRY_DELAY = 60 * SECOND;

/** An event can be overtaken by a later one: the queues are read from so much before the cursor. */
const OVERLAP = 5 * SECOND;

/** What the present connection has brought. */
const live = {
  newestAt: 0 as Ms,
  /** Events that wait for the catch-up, in their order. */
  held: [] as WebsocketMessage[],
};

/** How far one visit to an enterprise has followed its events. A switch and a logout begin another visit. */
interface SyncProgress {
  visit: number;
  /** The newest one, while a catch-up is running. Null: events are handled as they come. */
  hello: WebsocketMessage | null;
  /** Catch-ups that failed one after another. The cursor then stays, so that the next one finds all that is missing. */
  failures: number;
  repetition?: ReturnType<typeof setTimeout>;
  /** What has been handled after a time, and when it happened. */
  handled: { since: Ms; events: Map<string, Ms> };
}

let following: SyncProgress | undefined;

function getSyncProgress(state: RootState): SyncProgress {
  const visit = getEnterpriseVisit(state);
  if (following?.visit !== visit) {
    clearTimeout(following?.repetition);
    const since = getLastEventAt(state).queueAt;
    following = { visit, hello: null, failures: 0, handled: { since, events: new Map() } };
  }
  return following;
}

/** Keeps in mind only what can be met again. */
function forgetEventsBefore({ handled }: SyncProgress, time: Ms) {
  if (time <= handled.since) return;
  handled.since = time;
  for (const [key, at] of handled.events) if (at <= time) handled.events.delete(key);
}

/** Many things can change in one millisecond: their events differ in what they name. */
const getKey = ({ event, event_date, data }: WebsocketMessage) =>
  `${event_date} ${event} ${getNames(Object.values(data ?? {}))}`;

const getNames = (values: unknown[]): unknown[] =>
  values.map((value) =>
    Array.isArray(value) ? getNames(value) : value instanceof Object ? (value as { id?: Id }).id : value,
  );

/** Every event of the socket comes here. */
export const receiveEvent =
  (received: WebsocketMessage): Thunk<void> =>
  (dispatch, getState) => {
    const message = normalizeEvent(received);
    live.newestAt = message.event_date;
    live.held.push(message);
    if (message.event === WebsocketEvents.HELLO) {
      retryAllNow();
      void dispatch(syncAfterHello(message));
    } else if (!getSyncProgress(getState()).hello) dispatch(handleHeldEvents());
  };

const handleHeldEvents = (): Thunk<void> => (dispatch) => {
  const held = live.held.splice(0);
  for (const message of held) void dispatch(handleUserData(message, message === held.at(-1)));
};

/**
 * The connection is lost, closed or could not be had. What is still held comes back with the next catch-up, or belongs
 * to a user who is signing out.
 */
export const stopFollowingEvents = (): Thunk<Promise<void>> => async (dispatch, getState) => {
  const { newestAt } = live;
  live.newestAt = 0;
  live.held = [];
  // An enterprise that was just entered has no cursor before its first event, but can miss some from now on.
  if (!getCurrentEnterpriseId(getState()) || getLastEventAt(getState()).queueAt) return;
  const at = newestAt || (await dispatch(loadSystemTimestamp())).data;
  if (at && !getLastEventAt(getState()).queueAt) dispatch(followEventsFrom(at));
};

/** The screens have just loaded what they show. Only the open reminders are on none of them. */
const followEventsFrom =
  (at: Ms): Thunk<void> =>
  (dispatch, getState) => {
    void dispatch(retryUntilDone(loadUnconfirmedSendingNotices(0, SizePerPage.NoticeSize)));
    dispatch(receivedLastEventAt({ queueAt: at, overrideAt: at }));
    forgetEventsBefore(getSyncProgress(getState()), at);
  };

const syncAfterHello =
  (hello: WebsocketMessage): Thunk<Promise<void>> =>
  async (dispatch, getState) => {
    const own = getSyncProgress(getState());
    // The connection broke during a catch-up: it goes on, and one more follows.
    const isRunning = !!own.hello;
    own.hello = hello;
    if (isRunning) return;

    clearTimeout(own.repetition);
    let last;
    do {
      last = own.hello;
      // Whatever fails, live events must not wait for ever.
      await dispatch(loadUserData(own, last.event_date)).catch((error) => dispatch(logError(error)));
    } while (last !== own.hello);
    own.hello = null;

    // The enterprise may have been left meanwhile, and another one be catching up.
    if (getSyncProgress(getState()).hello) return;
    dispatch(handleHeldEvents());
    if (own.failures) {
      const repeat = () => own === getSyncProgress(getState()) && void dispatch(syncAfterHello(last));
      const pause = Math.min(FIRST_RETRY_DELAY * 2 ** (own.failures - 1), MAX_RETRY_DELAY);
      own.repetition = setTimeout(repeat, pause);
    }
    void dispatch(loadPerformanceTodoCount());
  };

const handleUserData =
  (message: WebsocketMessage, writeCursor = true): Thunk<Promise<void>> =>
  (dispatch, getState) => {
    const at = message.event_date;
    const own = getSyncProgress(getState());
    own.handled.events.set(getKey(message), at);
    if (!own.failures) {
      if (writeCursor) dispatch(receivedLastEventAt({ queueAt: at, overrideAt: at }));
      if (own.handled.events.size > 1000) forgetEventsBefore(own, at - OVERLAP);
    }
    addEventToPendingRequests(message, replayEvents);
    return dispatch(handleEvent(message));
  };

/** What the user keeps when he changes the enterprise: a catch-up that ends there would have brought it up to date. */
const loadCrossEnterpriseData = (): Thunk<void> => (dispatch, getState) => {
  if (!getCurrentEnterpriseId(getState())) return;
  void dispatch(retryUntilDone(getEnterprisePostSummaries(getEnterpriseIds(getState()))));
  void dispatch(retryUntilDone(loadUnconfirmedSendingNotices(0, SizePerPage.NoticeSize)));
};

/** All that came into the two queues since the cursor, and the cursor that follows from it. */
async function readQueues(enterpriseId: Id, cursor: LastEventAt, handledSince: Ms, stay: () => void) {
  const read = (load: typeof Client1.getUserDataQueues, at: Ms) =>
    loadQueue(
      (...page) => load.call(Client1, enterpriseId, ...page, General.USER_DATA_ORDER_UPDATE.ASC),
      Math.max(handledSince, at - OVERLAP),
      stay,
    );
  const [queue, overrides] = await Promise.all([
    read(Client1.getUserDataQueues, cursor.queueAt),
    read(Client1.getUserDataOverrides, cursor.overrideAt),
  ]);
  return {
    missed: [...queue, ...overrides].map((item) => normalizeEvent(parseUserDataToWSMsg(item))),
    queueAt: queue.at(-1)?.update_at ?? 0,
    overrideAt: overrides.at(-1)?.update_at ?? 0,
  };
}

/** One catch-up: what was missed until the hello is read, reaches the store and is kept in mind. */
const loadUserData =
  (own: SyncProgress, helloAt: Ms): Thunk<Promise<void>> =>
  async (dispatch, getState) => {
    const cursor = getLastEventAt(getState());
    const enterpriseId = getCurrentEnterpriseId(getState());
    FileLogger.info("SyncData start! ", { lastEventAt: cursor, eventAt: helloAt });
    if (!cursor.queueAt) return dispatch(followEventsFrom(helloAt));
    if (!enterpriseId) return;

    const hasLeft = () => getEnterpriseVisit(getState()) !== own.visit;
    const stay = () => {
      if (hasLeft()) throw new Error("The enterprise was left.");
    };
    AppEventBus.emit("modify_sync_data_status", true);
    try {
      const { events, since } = own.handled;
      const read = await readQueues(enterpriseId, cursor, since, stay);
      const next = {
        queueAt: Math.max(helloAt, read.queueAt),
        overrideAt: Math.max(helloAt, read.overrideAt),
      };

      const fresh = read.missed.filter((message) => !events.has(getKey(message)));
      // What was asked for after an event holds it already.
      for (const message of fresh)
        if (message.event_date > helloAt - MINUTE) addEventToPendingRequests(message, replayEvents);
      await applyMissedEvents(fresh, receivedLastEventAt(next), { dispatch, getState, stay });
      await handleSideEffectEvents(fresh, dispatch);

      // What arrived live meanwhile can be in the queue too.
      for (const message of fresh) events.set(getKey(message), message.event_date);
      live.held = live.held.filter((message) => !events.has(getKey(message)));
      own.failures = 0;
      forgetEventsBefore(own, Math.min(next.queueAt, next.overrideAt) - OVERLAP);
      FileLogger.info("SyncData end! ", { nextLastEventAt: next });
    } catch (error) {
      if (hasLeft()) return dispatch(loadCrossEnterpriseData());
      FileLogger.error("SyncData error! ", error);
      own.failures++;
      if (!isEnterpriseInaccessible(error as RequestError)) return AppEventBus.emit("check_connection");
      await dispatch(loadEnterprises());
      if (getCurrentEnterpriseId(getState()) !== enterpriseId) AppEventBus.emit("RESTART_APP");
    } finally {
      AppEventBus.emit("modify_sync_data_status", false);
    }
  };
