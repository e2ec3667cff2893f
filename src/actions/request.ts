import { endsWithin } from "@/common/endsWithin";
import { isOutcomeUnknown, type RequestError, type Result } from "@/common/result";
import { FileLogger } from "@/platform/fileLog";
import type { Id, Ms } from "@/records/common";
import type { Action } from "@/store/action";
import { getCurrentEnterpriseId, getEnterpriseVisit } from "@/store/enterprise/selectors";
import type { Dispatch, GetState, RootState, Thunk } from "@/store/types";
import { getCurrentUserId } from "@/store/users/selectors";

import { collectNewerEvents } from "./newerEvents";

/** Another one for each time that an enterprise is entered: what was asked for before belongs to an emptied store. */
const getVisitKey = (state: RootState) =>
  `${getCurrentUserId(state)}/${getCurrentEnterpriseId(state)}/${getEnterpriseVisit(state)}`;

/** `{data}` or `{error}` of a promise: for what belongs to no enterprise, such as signing in. */
export async function toResult<T>(pending: Promise<T>): Promise<Result<T>> {
  try {
    return { data: await pending };
  } catch (error) {
    // No answer of the service, but a fault in the app: the caller goes on, and the fault must not be lost.
    if (error instanceof TypeError) FileLogger.error("An action failed: ", error);
    return { error: error as RequestError };
  }
}

/**
 * An asynchronous action on the data of the current enterprise. A late reply must never land in another company, nor in
 * the same one entered anew: after that or a logout the given `dispatch` throws, which ends the action with `{error}`.
 * A failure that comes so late says so as well: its caller has nobody to tell any more.
 *
 * Events that have come since the start change once more what the given `dispatch` stores, see `gatherEvents`.
 *
 *     export const loadChannel = (id: Id) =>
 *       request(async (dispatch, getState) => {
 *         const channel = await ChannelClient.loadChannel(getCurrentEnterpriseId(getState()), id);
 *         dispatch(receivedChannels([channel]));
 *         return channel;
 *       });
 *
 * Data of the user, which an enterprise switch leaves alone, has `getCurrentUserId` as its `owner`.
 */
export function request<T>(
  run: (dispatch: Dispatch, getState: GetState) => Promise<T>,
  owner: (state: RootState) => string = getVisitKey,
): Thunk<Promise<Result<T>>> {
  return (dispatch, getState) => {
    const start = owner(getState());
    const stay = () => {
      if (owner(getState()) === start) return;
      const error: Partial<RequestError> = { isOutdated: true };
      throw Object.assign(new Error("The reply came after a switch or a logout."), error);
    };
    const events = collectNewerEvents();
    const guarded = ((action: Thunk<unknown> | Action) => {
      stay();
      return dispatch(typeof action === "function" ? action : events.store(action));
    }) as Dispatch;
    return toResult(run(guarded, getState).finally(events.stop).finally(stay));
  };
}

/** A request that by itself changes nothing in the store. */
export const ask = <T>(send: (enterpriseId: Id) => Promise<T>) =>
  request((_, getState) => send(getCurrentEnterpriseId(getState())));

/**
 * For what events only say that it must be loaded again: an answer that another one has overtaken is asked for anew.
 * `getMark` gives the same as before when there was none.
 */
export async function fetchUntilStable<T>(getSnapshot: () => unknown, fetch: () => Promise<T>): Promise<T> {
  for (let repeats = 2; ; repeats--) {
    const before = getSnapshot();
    const reply = await fetch();
    if (!repeats || getSnapshot() === before) return reply;
  }
}

const pendingRequests = new Map<string, Promise<unknown>>();

/**
 * While the request for a key is under way, asking again waits for the same answer. `owner` as in `request`.
 *
 *     export const loadYear = (year: number) => once(`objectives/${year}`, request(async (dispatch) => …));
 */
export function once<R>(
  key: string,
  action: Thunk<Promise<R>>,
  owner: (state: RootState) => string = getVisitKey,
): Thunk<Promise<R>> {
  return (dispatch, getState) => {
    const ownKey = `${owner(getState())}/${key}`;
    const running = pendingRequests.get(ownKey) as Promise<R> | undefined;
    if (running) return running;
    const started = dispatch(action).finally(() => pendingRequests.delete(ownKey));
    pendingRequests.set(ownKey, started);
    return started;
  };
}

/** A change that may arrive twice: without an answer it is sent once more. */
export const retryIfUnanswered =
  <T>(change: Thunk<Promise<Result<T>>>): Thunk<Promise<Result<T>>> =>
  async (dispatch) => {
    const result = await dispatch(change);
    return isOutcomeUnknown(result) ? dispatch(change) : result;
  };

/** After such a change the user may no longer see what he has changed: refused the second time, it was made the first. */
const sendAccessChange =
  (send: () => Promise<unknown>): Thunk<Promise<Result<unknown>>> =>
  async (dispatch) => {
    const first = await dispatch(ask(send));
    if (!isOutcomeUnknown(first)) return first;
    const second = await dispatch(ask(send));
    return [403, 404].includes(second.error?.status_code ?? 0) ? { data: true } : second;
  };

/** A deletion that may arrive twice. What somebody else has deleted before has gone, too. */
export const removal =
  (send: () => Promise<unknown>): Thunk<Promise<Result<unknown>>> =>
  async (dispatch) => {
    const result = await dispatch(sendAccessChange(send));
    return result.error?.status_code === 404 ? { data: true } : result;
  };

const turns = new Map<string, Promise<unknown>>();

/** Over with the change, but no later than `patience` after the turn before. */
async function endTurn(change: Promise<unknown>, before: Promise<unknown> | undefined, maxDelay: Ms) {
  await before;
  await endsWithin(maxDelay, change);
}

/**
 * Changes with the same key go out one after another: a slow one would undo those that came after it. With `patience`
 * one that hangs holds up the next for no longer.
 */
export function runInOrder<T>(
  key: string,
  change: Thunk<Promise<Result<T>>>,
  timeout?: Ms,
): Thunk<Promise<Result<T>>> {
  return (dispatch, getState) => {
    const ownKey = `${getVisitKey(getState())}/${key}`;
    const before = turns.get(ownKey);
    const started = dispatch(
      before
        ? request(async (dispatchHere) => {
            await before;
            const { data, error } = await dispatchHere(change);
            if (error) throw error;
            return data;
          })
        : change,
    );
    const turn = timeout ? endTurn(started, before, timeout) : started;
    turns.set(ownKey, turn);
    return started.finally(() => turns.get(ownKey) === turn && turns.delete(ownKey));
  };
}

/** `inTurn` and `repeatable` for a change that an event reports back: `subject` names what is changed. */
export const change = <T>(subject: string, send: (enterpriseId: Id) => Promise<T>) =>
  runInOrder(subject, retryIfUnanswered(ask(send)));

/** The same for who takes part: the user may take himself out, or hand his part over. */
export const changeParticipants = (subject: string, send: () => Promise<unknown>) =>
  runInOrder(subject, sendAccessChange(send));

/**
 * Only the newest of several requests counts: the answer of an older one becomes undefined.
 *
 *     const [latest] = useState(latestOnly);
 *     const result = await latest(dispatch(searchStaffs(term)));
 *     if (result?.data) setStaffs(result.data);
 */
export function latestOnly() {
  let newest = 0;
  const latest = async <T>(pending: Promise<T>): Promise<T | undefined> => {
    const own = ++newest;
    const answer = await pending;
    return own === newest ? answer : undefined;
  };
  return Object.assign(latest, { drop: () => void newest++ });
}
