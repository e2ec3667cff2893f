/**
 * Follows the service's events. Live ones are handled as they come. Every connection begins with a "hello": what was
 * missed since the last event is then read from two queues, and live events wait until it is in the store.
 */
import { getEnterprisePostSummaries } from "@/actions/messaging/posts";
import { tellRequests } from "@/actions/newerEvents";
import { loadEnterprises } from "@/actions/organisation/enterprises";
import { loadSystemTimestamp } from "@/actions/session/general";
import { loadUnconfirmedSendingNotices } from "@/actions/work/notices";
import { loadPerformanceTodoCount } from "@/actions/work/performances";
import { Client1 } from "@/client/client1";
import { AppEventBus } from "@/common/appEventBus";
import type { RequestError } from "@/common/result";
import { WebsocketEvents } from "@/constants/domain";
import { General, MINUTE, SECOND, SizePerPage } from "@/constants/general";
import { FileLogger } from "@/platform/fileLog";
import type { Ms } from "@/records/common";
import { getCurrentEnterpriseId, getEnterpriseIds, getEnterpriseVisit } from "@/store/enterprise/selectors";
import { logError } from "@/store/errors/logError";
import type { LastEventAt } from "@/store/general/actions";
import { receivedLastEventAt } from "@/store/general/actions";
import { getLastEventAt } from "@/store/general/selectors";
import type { RootState, Thunk } from "@/store/types";

import type { WebsocketMessage } from "./eventFamily";
import { parseUserDataToWSMsg } from "./eventFamily";
import { handleEvent } from "./handlerMap";
import { insist, insistNow } from "./insist";
import { applyMissedEvents, handleOtherEvents, isRefusal, loadQueue, retell } from "./missedEvents";

/** A catch-up that failed is repeated after this time and then ever later, unless a new connection does it before. */
const REPEAT_AFTER = 5 * SECOND;
const LONGEST_PAUSE = 60 * SECOND;

/** An event can be overtaken by a later one: the queues are read from so much before the cursor. */
const OVERLAP = 5 * SECOND;

const SyncDataTracker = {
  /** The catch-up that is running, with the cursor that only it may move. */
  run: null as { cursor: LastEventAt } | null,
  /** When the newest event of the present connection happened. */
  newestAt: 0 as Ms,
  newestHello: null as WebsocketMessage | null,
  /** Live events that wait for the catch-up, in their order. */
  held: [] as WebsocketMessage[],
  /** What a failed catch-up has left: the cursor stays at `since`, so that the next one finds all that is missing. */
  gap: null as { since: LastEventAt; failures: number } | null,
  /** What has been handled `since` a time in this visit to the enterprise, and when it happened. */
  handled: { visit: -1, since: 0 as Ms, events: new Map<string, Ms>() },
  repetition: undefined as ReturnType<typeof setTimeout> | undefined,
};

/** A switch and a logout begin a new cursor, and leave the gap behind. */
function getGap(state: RootState) {
  const { gap } = SyncDataTracker;
  return gap?.since === getLastEventAt(state) ? gap : null;
}

/** A switch and a logout end a catch-up, too: nobody waits for the answers that it may still get. */
const isCatchingUp = (state: RootState) => SyncDataTracker.run?.cursor === getLastEventAt(state);

function getHandled(state: RootState) {
  const visit = getEnterpriseVisit(state);
  const since = getLastEventAt(state).queueAt;
  if (visit !== SyncDataTracker.handled.visit) SyncDataTracker.handled = { visit, since, events: new Map() };
  return SyncDataTracker.handled;
}

/** Keeps in mind only what can be met again. */
function forgetBefore(time: Ms) {
  const { handled } = SyncDataTracker;
  if (time <= handled.since) return;
  handled.since = time;
  for (const [key, at] of handled.events) if (at <= time) handled.events.delete(key);
}

/** Many things can change in one millisecond: their events differ in what they name. */
function getKey({ event, event_date, data }: WebsocketMessage) {
  const named = Object.values(data ?? {}).map((value) => (value instanceof Object ? value.id : value));
  return `${event_date} ${event} ${named}`;
}

/** Every event of the socket comes here. */
export const receiveEvent =
  (message: WebsocketMessage): Thunk<void> =>
  (dispatch, getState) => {
    SyncDataTracker.newestAt = message.event_date;
    SyncDataTracker.held.push(message);
    if (message.event === WebsocketEvents.HELLO) {
      insistNow();
      void dispatch(syncAfterHello(message));
    } else if (!isCatchingUp(getState())) dispatch(handleHeld());
  };

const handleHeld = (): Thunk<void> => (dispatch) => {
  const held = SyncDataTracker.held.splice(0);
  for (const message of held) void dispatch(handleUserData(message, message === held.at(-1)));
};

/**
 * The connection is lost, closed or could not be had. What is still held comes back with the next catch-up, or belongs
 * to a user who is signing out.
 */
export const leaveEvents = (): Thunk<Promise<void>> => async (dispatch, getState) => {
  const { newestAt } = SyncDataTracker;
  SyncDataTracker.newestAt = 0;
  SyncDataTracker.held = [];
  // An enterprise that was just entered has no cursor before its first event, but can miss some from now on.
  if (!getCurrentEnterpriseId(getState()) || getLastEventAt(getState()).queueAt) return;
  const at = newestAt || (await dispatch(loadSystemTimestamp())).data;
  if (at && !getLastEventAt(getState()).queueAt) dispatch(followFrom(at));
};

/** The screens have just loaded what they show. Only the open reminders are on none of them. */
const followFrom =
  (at: Ms): Thunk<void> =>
  (dispatch, getState) => {
    void dispatch(insist(loadUnconfirmedSendingNotices(0, SizePerPage.NoticeSize)));
    dispatch(receivedLastEventAt({ queueAt: at, overrideAt: at }));
    getHandled(getState());
    forgetBefore(at);
  };

const syncAfterHello =
  (hello: WebsocketMessage): Thunk<Promise<void>> =>
  async (dispatch, getState) => {
    const tracker = SyncDataTracker;
    tracker.newestHello = hello;
    // The connection broke during a catch-up: it goes on, and one more follows.
    if (isCatchingUp(getState())) return;

    clearTimeout(tracker.repetition);
    const run = (tracker.run = { cursor: getLastEventAt(getState()) });
    let last;
    do {
      last = tracker.newestHello;
      run.cursor = getLastEventAt(getState());
      // Whatever fails, live events must not wait for ever.
      await dispatch(loadUserData(run, last.event_date)).catch((error) => dispatch(logError(error)));
      if (run !== tracker.run) return;
    } while (last !== tracker.newestHello);
    tracker.run = null;

    dispatch(handleHeld());
    const repeat = () => getGap(getState()) && void dispatch(syncAfterHello(last));
    const { failures = 0 } = getGap(getState()) ?? {};
    const pause = Math.min(REPEAT_AFTER * 2 ** (failures - 1), LONGEST_PAUSE);
    if (failures) tracker.repetition = setTimeout(repeat, pause);
    void dispatch(loadPerformanceTodoCount());
  };

const handleUserData =
  (message: WebsocketMessage, writeCursor = true): Thunk<Promise<void>> =>
  (dispatch, getState) => {
    const at = message.event_date;
    const { events } = getHandled(getState());
    events.set(getKey(message), at);
    if (!getGap(getState())) {
      if (writeCursor) dispatch(receivedLastEventAt({ queueAt: at, overrideAt: at }));
      if (events.size > 1000) forgetBefore(at - OVERLAP);
    }
    tellRequests(message, retell);
    return dispatch(handleEvent(message));
  };

/** What the user keeps when he changes the enterprise: a catch-up that ends there would have brought it up to date. */
const loadOwnThings = (): Thunk<void> => (dispatch, getState) => {
  if (!getCurrentEnterpriseId(getState())) return;
  void dispatch(insist(getEnterprisePostSummaries(getEnterpriseIds(getState()))));
  void dispatch(insist(loadUnconfirmedSendingNotices(0, SizePerPage.NoticeSize)));
};

const loadUserData =
  (run: { cursor: LastEventAt }, helloAt: Ms): Thunk<Promise<void>> =>
  async (dispatch, getState) => {
    const { cursor } = run;
    const enterpriseId = getCurrentEnterpriseId(getState());
    const next = { queueAt: helloAt, overrideAt: helloAt };
    FileLogger.info("SyncData start! ", { lastEventAt: cursor, eventAt: helloAt });

    if (!cursor.queueAt) return dispatch(followFrom(helloAt));
    if (!enterpriseId) return;

    const hasLeft = () => getLastEventAt(getState()) !== run.cursor;
    const stay = () => {
      if (hasLeft()) throw new Error("The enterprise was left.");
    };
    const { ASC } = General.USER_DATA_ORDER_UPDATE;
    const handled = getHandled(getState());
    const { queueAt, overrideAt } = cursor;
    const getStart = (at: Ms) => Math.max(handled.since, at - OVERLAP);
    AppEventBus.emit(General.MODIFY_SYNC_DATA_STATUS, true);
    try {
      const [queue, overrides] = await Promise.all([
        loadQueue(
          (...page) => Client1.getUserDataQueues(enterpriseId, ...page, ASC),
          getStart(queueAt),
          stay,
        ),
        loadQueue(
          (...page) => Client1.getUserDataOverrides(enterpriseId, ...page, ASC),
          getStart(overrideAt),
          stay,
        ),
      ]);
      next.queueAt = Math.max(helloAt, queue.at(-1)?.update_at ?? 0);
      next.overrideAt = Math.max(helloAt, overrides.at(-1)?.update_at ?? 0);

      const missed = [...queue, ...overrides].map((item) => parseUserDataToWSMsg(item));
      const fresh = missed.filter((message) => !handled.events.has(getKey(message)));
      // What was asked for after an event holds it already.
      for (const message of fresh) if (message.event_date > helloAt - MINUTE) tellRequests(message, retell);
      await applyMissedEvents(fresh, receivedLastEventAt(next), { dispatch, getState, stay });
      run.cursor = getLastEventAt(getState());
      await handleOtherEvents(fresh, dispatch);

      // What arrived live meanwhile can be in the queue too.
      for (const message of fresh) handled.events.set(getKey(message), message.event_date);
      SyncDataTracker.held = SyncDataTracker.held.filter((message) => !handled.events.has(getKey(message)));
      SyncDataTracker.gap = null;
      forgetBefore(Math.min(next.queueAt, next.overrideAt) - OVERLAP);
      FileLogger.info("SyncData end! ", { nextLastEventAt: next });
    } catch (error) {
      if (hasLeft()) return dispatch(loadOwnThings());
      FileLogger.error("SyncData error! ", error);
      SyncDataTracker.gap = { since: cursor, failures: (getGap(getState())?.failures ?? 0) + 1 };
      if (!isRefusal(error as RequestError)) return AppEventBus.emit(General.CHECK_CONNECTION);
      await dispatch(loadEnterprises());
      if (getCurrentEnterpriseId(getState()) !== enterpriseId) AppEventBus.emit(General.RESTART_APP);
    } finally {
      AppEventBus.emit(General.MODIFY_SYNC_DATA_STATUS, false);
    }
  };
