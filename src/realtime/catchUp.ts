/**
 * Follows the service's events. Live events are handled as they arrive. Every connection begins with a "hello": the
 * events missed since the last one are then read from two queues, and live events are held back until the missed ones
 * are in the store. If this takes long, live events are handled first, and applied again after the missed ones.
 */
import { addEventToPendingRequests } from "@/actions/newerEvents";
import { loadEnterprises } from "@/actions/organisation/enterprises";
import { retryUntilDone, retryAllNow } from "@/actions/retryUntilDone";
import { loadSystemTimestamp } from "@/actions/session/general";
import { loadUnconfirmedSendingNotices } from "@/actions/work/notices";
import { loadPerformanceTodoCount } from "@/actions/work/performances";
import { Client1 } from "@/client/client1";
import { AppEventBus } from "@/common/appEventBus";
import { endsWithin } from "@/common/endsWithin";
import type { RequestError } from "@/common/result";
import { WebsocketEvents } from "@/constants/domain";
import { General, SECOND, SizePerPage } from "@/constants/general";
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
import { loadWantedRecords } from "./loadWantedRecords";
import {
  applyMissedEvents,
  handleSideEffectEvents,
  isEnterpriseInaccessible,
  loadQueue,
  MAX_HOLD,
  replayEvents,
} from "./missedEvents";
import { normalizeEvent } from "./normalizeEvent";

/** The first delay before a failed catch-up is retried. It doubles each time, and a new connection cuts it short. */
const FIRST_RETRY_DELAY = 5 * SECOND;
const MAX_RETRY_DELAY = 60 * SECOND;

/** How far before the cursor the queues are read, because a later event can overtake an earlier one. */
const OVERLAP = 5 * SECOND;

/** The events of the current connection. */
const live = {
  /** The service's time when the app began to connect, or of the last event before the connection was lost. */
  startedAt: 0 as Ms,
  newestAt: 0 as Ms,
  /** Events held back until the catch-up is done, in order of arrival. */
  bufferedEvents: [] as WebsocketMessage[],
};

/** The event progress of one visit to an enterprise. Switching enterprises or logging out starts a new visit. */
interface SyncProgress {
  visit: number;
  /** The latest "hello" while a catch-up is running. */
  hello: WebsocketMessage | null;
  /** Whether live events are held back. */
  holdsLiveEvents: boolean;
  /** Consecutive failed catch-ups. The cursor does not move until one succeeds, so that no event is skipped. */
  failures: number;
  retryTimer?: ReturnType<typeof setTimeout>;
  /** The events after `since` that were handled. */
  handled: { since: Ms; events: Map<string, WebsocketMessage> };
  /** The time of the first "hello". The screens have just loaded their data, so no loading sign covers them. */
  firstHelloAt?: Ms;
  /** Whether all waiting reminders must be loaded, and not only those that have changed. */
  needsReminders?: boolean;
  /** Events from before the start only change the store. One that has restarted the app must not do so again. */
  startedAt: Ms;
}

let currentProgress: SyncProgress | undefined;

function getSyncProgress(state: RootState): SyncProgress {
  const visit = getEnterpriseVisit(state);
  if (currentProgress?.visit !== visit) {
    clearTimeout(currentProgress?.retryTimer);
    const since = getLastEventAt(state).queueAt;
    const handled = { since, events: new Map() };
    currentProgress = { visit, hello: null, holdsLiveEvents: false, failures: 0, handled, startedAt: 0 };
  }
  return currentProgress;
}

/** Forgets the handled events up to the given time, which the queues do not return again. */
function forgetEventsBefore({ handled }: SyncProgress, time: Ms) {
  if (time <= handled.since) return;
  handled.since = time;
  for (const [key, { event_date }] of handled.events) if (event_date <= time) handled.events.delete(key);
}

/** Identifies an event. Several events can share one millisecond, so the key includes the ids in their data. */
const getKey = ({ event, event_date, data }: WebsocketMessage) =>
  `${event_date} ${event} ${getIds(Object.values(data ?? {}))}`;

const getIds = (values: unknown[]): unknown[] =>
  values.map((value) =>
    Array.isArray(value) ? getIds(value) : value instanceof Object ? (value as { id?: Id }).id : value,
  );

/** Receives every event of the socket. */
export const receiveEvent =
  (received: WebsocketMessage): Thunk<void> =>
  (dispatch, getState) => {
    const message = normalizeEvent(received);
    live.newestAt = message.event_date;
    live.bufferedEvents.push(message);
    const progress = getSyncProgress(getState());
    if (message.event === WebsocketEvents.HELLO) {
      retryAllNow();
      // A catch-up that is already running decides itself whether to hold back live events.
      if (!progress.hello) progress.holdsLiveEvents = true;
      // Reminders that were missed since the last connection do not wait for slow queues either.
      else if (!progress.holdsLiveEvents) void dispatch(loadReminders(true));
      void dispatch(syncAfterHello(message));
    } else if (!progress.holdsLiveEvents) dispatch(handleBufferedEvents());
  };

const handleBufferedEvents = (): Thunk<void> => (dispatch) => {
  const messages = live.bufferedEvents.splice(0);
  for (const message of messages) void dispatch(handleUserData(message, message === messages.at(-1)));
};

/**
 * Called when the app begins to connect. Notes the service's time, because if the network fails before the first event,
 * the service can't be asked for it, or answers too late.
 */
export const startFollowingEvents = (): Thunk<Promise<void>> => async (dispatch) => {
  live.startedAt = 0;
  live.startedAt = (await dispatch(loadSystemTimestamp())).data ?? 0;
};

/**
 * Called when the connection is lost, closed or could not be opened. The events that are still held back are dropped:
 * the next catch-up reads them again, or they belong to a user who is signing out.
 */
export const stopFollowingEvents = (): Thunk<Promise<void>> => async (dispatch, getState) => {
  const { newestAt, startedAt } = live;
  live.startedAt = live.newestAt = 0;
  live.bufferedEvents = [];
  // After a sign-out or a purge, the store is empty.
  if (!getCurrentEnterpriseId(getState())) return;
  // The user may enter another enterprise before the connection is back.
  live.startedAt = newestAt || startedAt;
  // An enterprise that was just entered has no cursor before its first event, but from now on events can be missed.
  if (getLastEventAt(getState()).queueAt) return;
  const at = live.startedAt || (await dispatch(loadSystemTimestamp())).data;
  if (!at || getLastEventAt(getState()).queueAt) return;
  dispatch(followEventsFrom(at));
  void dispatch(loadReminders());
};

/**
 * Loads the reminders that wait for the user's answer. They belong to no screen, and those of the user's other
 * enterprises can be missing in the queues of the current one.
 */
const loadReminders = (onlyChanged = false) =>
  retryUntilDone(loadUnconfirmedSendingNotices(0, SizePerPage.NoticeSize, onlyChanged), "reminders");

/**
 * Starts to follow events from this time on. Earlier ones are not needed, because the screens have just loaded their
 * data.
 */
const followEventsFrom =
  (at: Ms): Thunk<void> =>
  (dispatch, getState) => {
    dispatch(receivedLastEventAt({ queueAt: at, overrideAt: at }));
    forgetEventsBefore(getSyncProgress(getState()), at);
  };

const syncAfterHello =
  (hello: WebsocketMessage): Thunk<Promise<void>> =>
  async (dispatch, getState) => {
    const progress = getSyncProgress(getState());
    // The connection broke during a catch-up. That catch-up continues, and another one follows.
    const isRunning = !!progress.hello;
    progress.hello = hello;
    if (isRunning) return;

    clearTimeout(progress.retryTimer);
    let lastHello;
    do {
      lastHello = progress.hello;
      // An error must not hold back the live events forever.
      await dispatch(loadUserData(progress, lastHello.event_date)).catch((error) =>
        dispatch(logError(error)),
      );
    } while (lastHello !== progress.hello);
    progress.hello = null;
    progress.holdsLiveEvents = false;

    // The user may have switched to another enterprise in the meantime, whose own catch-up holds back live events.
    if (getSyncProgress(getState()).holdsLiveEvents) return;
    dispatch(handleBufferedEvents());
    if (progress.failures) {
      const retry = () =>
        progress === getSyncProgress(getState()) && void dispatch(syncAfterHello(lastHello));
      const delay = Math.min(FIRST_RETRY_DELAY * 2 ** (progress.failures - 1), MAX_RETRY_DELAY);
      progress.retryTimer = setTimeout(retry, delay);
    }
    const isSameVisit = progress === getSyncProgress(getState());
    // A user who has signed out in the meantime gets no reminders.
    if (getCurrentEnterpriseId(getState()))
      void dispatch(loadReminders(!progress.needsReminders && isSameVisit));
    progress.needsReminders = false;
    const hasReconnected = lastHello.event_date !== progress.firstHelloAt;
    if (hasReconnected && isSameVisit && getEnterpriseIds(getState()).length > 1)
      dispatch(loadCrossEnterpriseData());
    void dispatch(loadPerformanceTodoCount());
  };

const handleUserData =
  (message: WebsocketMessage, writeCursor = true): Thunk<Promise<void>> =>
  (dispatch, getState) => {
    const at = message.event_date;
    const progress = getSyncProgress(getState());
    progress.handled.events.set(getKey(message), message);
    if (!progress.failures && !progress.hello) {
      if (writeCursor) dispatch(receivedLastEventAt({ queueAt: at, overrideAt: at }));
      if (progress.handled.events.size > 1000) forgetEventsBefore(progress, at - OVERLAP);
    }
    addEventToPendingRequests(message, replayEvents);
    return dispatch(handleEvent(message));
  };

/** Reloads the unread totals: a queue lacks deleted tasks of other enterprises, and a switch aborts the catch-up. */
const loadCrossEnterpriseData = (): Thunk<void> => (dispatch, getState) => {
  if (!getCurrentEnterpriseId(getState())) return;
  dispatch(loadWantedRecords({ totalsOfEnterpriseIds: getEnterpriseIds(getState()) }));
};

const byTime = (a: WebsocketMessage, b: WebsocketMessage) => a.event_date - b.event_date;

/** Returns everything added to the two queues since the cursor, oldest first, and the time of the last item in each. */
async function readQueues(
  enterpriseId: Id,
  cursor: LastEventAt,
  handledSince: Ms,
  throwIfCancelled: () => void,
) {
  const readQueue = (load: typeof Client1.getUserDataQueues, at: Ms) =>
    loadQueue(
      (...page) => load.call(Client1, enterpriseId, ...page, General.USER_DATA_ORDER_UPDATE.ASC),
      Math.max(handledSince, at - OVERLAP),
      throwIfCancelled,
    );
  const [queue, overrides] = await Promise.all([
    readQueue(Client1.getUserDataQueues, cursor.queueAt),
    readQueue(Client1.getUserDataOverrides, cursor.overrideAt),
  ]);
  return {
    missed: [...queue, ...overrides].map((item) => normalizeEvent(parseUserDataToWSMsg(item))).sort(byTime),
    queueAt: queue.at(-1)?.update_at ?? 0,
    overrideAt: overrides.at(-1)?.update_at ?? 0,
  };
}

/** Runs one catch-up: reads the events missed until the "hello", stores their changes and marks them as handled. */
const loadUserData =
  (progress: SyncProgress, helloAt: Ms): Thunk<Promise<void>> =>
  async (dispatch, getState) => {
    let cursor = getLastEventAt(getState());
    const enterpriseId = getCurrentEnterpriseId(getState());
    FileLogger.info("SyncData start! ", { lastEventAt: cursor, eventAt: helloAt });
    if (!cursor.queueAt) {
      progress.firstHelloAt = helloAt;
      progress.needsReminders = true;
      progress.startedAt = live.startedAt || helloAt;
      // The screens may have loaded their data before the "hello", so the events since then are read like missed ones.
      dispatch(followEventsFrom(progress.startedAt - OVERLAP));
      cursor = getLastEventAt(getState());
    }
    if (!enterpriseId) return;

    const hasLeft = () => getEnterpriseVisit(getState()) !== progress.visit;
    const throwIfCancelled = () => {
      if (hasLeft()) throw new Error("The enterprise was left.");
    };
    if (helloAt !== progress.firstHelloAt) AppEventBus.emit("modify_sync_data_status", true);
    try {
      const { events, since } = progress.handled;
      const reading = readQueues(enterpriseId, cursor, since, throwIfCancelled);
      if (progress.holdsLiveEvents && !(await endsWithin(MAX_HOLD, reading))) {
        throwIfCancelled();
        progress.holdsLiveEvents = false;
        dispatch(handleBufferedEvents());
        void dispatch(loadReminders(!progress.needsReminders));
        progress.needsReminders = false;
      }
      const queues = await reading;
      // Live events must not change the store while the missed ones are applied.
      progress.holdsLiveEvents = true;
      const next = {
        queueAt: Math.max(helloAt, queues.queueAt),
        overrideAt: Math.max(helloAt, queues.overrideAt),
      };

      const newEvents = queues.missed.filter((message) => !events.has(getKey(message)));
      for (const message of newEvents) message.isSilent = message.event_date < progress.startedAt;
      const firstAt = newEvents[0]?.event_date ?? Infinity;
      // Missed events would undo later ones that were handled live, so those are applied again after them.
      const laterEvents = [...events.values()]
        .filter(({ event_date }) => event_date >= firstAt)
        .map((message) => ({ ...message, isSilent: true }));
      // Events of the same time stay in the order in which they arrived.
      const allEvents = [...laterEvents, ...newEvents].sort(byTime);
      const context = { dispatch, getState, throwIfCancelled, helloAt };
      await applyMissedEvents(allEvents, receivedLastEventAt(next), context);
      await handleSideEffectEvents(allEvents, dispatch);

      // Events that arrived live in the meantime can be in the queues too.
      for (const message of newEvents) events.set(getKey(message), message);
      live.bufferedEvents = live.bufferedEvents.filter((message) => !events.has(getKey(message)));
      progress.failures = 0;
      forgetEventsBefore(progress, Math.min(next.queueAt, next.overrideAt) - OVERLAP);
      FileLogger.info("SyncData end! ", { nextLastEventAt: next });
    } catch (error) {
      if (hasLeft()) return dispatch(loadCrossEnterpriseData());
      FileLogger.error("SyncData error! ", error);
      progress.failures++;
      if (!isEnterpriseInaccessible(error as RequestError)) return AppEventBus.emit("check_connection");
      await dispatch(loadEnterprises());
      if (getCurrentEnterpriseId(getState()) !== enterpriseId) AppEventBus.emit("RESTART_APP");
    } finally {
      AppEventBus.emit("modify_sync_data_status", false);
    }
  };
