import { endsWithin } from "@/common/endsWithin";
import { isOutcomeUnknown, type RequestError, type Result } from "@/common/result";
import { FileLogger } from "@/platform/fileLog";
import type { Id, Ms } from "@/records/common";
import type { Action } from "@/store/action";
import { getCurrentEnterpriseId, getEnterpriseVisit } from "@/store/enterprise/selectors";
import type { Dispatch, GetState, RootState, Thunk } from "@/store/types";
import { getCurrentUserId } from "@/store/users/selectors";

import { collectNewerEvents } from "./newerEvents";

/** Identifies a visit to an enterprise: data requested during an earlier visit belongs to an emptied store. */
const getVisitKey = (state: RootState) =>
  `${getCurrentUserId(state)}/${getCurrentEnterpriseId(state)}/${getEnterpriseVisit(state)}`;

/** Turns a promise into `{data}` or `{error}`, for requests that belong to no enterprise, such as signing in. */
export async function toResult<T>(pending: Promise<T>): Promise<Result<T>> {
  try {
    return { data: await pending };
  } catch (error) {
    // This is a bug in the app or a malformed response. It must be logged, because the caller continues.
    if (error instanceof TypeError) FileLogger.error("An action failed: ", error);
    return { error: error as RequestError };
  }
}

/**
 * An asynchronous action on the data of the current enterprise. A late response must never reach another enterprise, or
 * the same one entered again: after a switch or a logout, the given `dispatch` throws, and the result is an `{error}`
 * that is marked as `isOutdated`. The caller must not show this error to the user, but may repeat the request.
 *
 * Events that arrive during the request are applied again to the stored response, see `collectNewerEvents`.
 *
 *     export const loadChannel = (id: Id) =>
 *       request(async (dispatch, getState) => {
 *         const channel = await ChannelClient.loadChannel(getCurrentEnterpriseId(getState()), id);
 *         dispatch(receivedChannelList([channel]));
 *         return channel;
 *       });
 *
 * For data of the user, which stays when the enterprise is switched, pass `getCurrentUserId` as `owner`.
 */
export function request<T>(
  run: (dispatch: Dispatch, getState: GetState) => Promise<T>,
  owner: (state: RootState) => string = getVisitKey,
): Thunk<Promise<Result<T>>> {
  return (dispatch, getState) => {
    const initialOwner = owner(getState());
    const throwIfOutdated = () => {
      if (owner(getState()) === initialOwner) return;
      const error: Partial<RequestError> = { isOutdated: true };
      throw Object.assign(new Error("The reply came after a switch or a logout."), error);
    };
    const events = collectNewerEvents();
    const guarded = ((action: Thunk<unknown> | Action) => {
      throwIfOutdated();
      return dispatch(typeof action === "function" ? action : events.store(action));
    }) as Dispatch;
    return toResult(run(guarded, getState).finally(events.stop).finally(throwIfOutdated));
  };
}

/** Sends a request without storing its response. */
export const ask = <T>(send: (enterpriseId: Id) => Promise<T>) =>
  request((_, getState) => send(getCurrentEnterpriseId(getState())));

/**
 * Loads data whose events only say that it must be loaded again. Repeats the request, at most twice, when something has
 * changed before the response arrived. `getSnapshot` returns the same value as long as nothing has changed.
 */
export async function fetchUntilStable<T>(getSnapshot: () => unknown, fetch: () => Promise<T>): Promise<T> {
  for (let repeats = 2; ; repeats--) {
    const snapshot = getSnapshot();
    const reply = await fetch();
    if (!repeats || getSnapshot() === snapshot) return reply;
  }
}

const pendingRequests = new Map<string, Promise<unknown>>();

/**
 * Shares a request: while one for the key is in flight, further calls wait for its response. `owner`: see `request`.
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

/** Sends a change that may safely arrive twice, and sends it once more when no response arrives. */
export const retryIfUnanswered =
  <T>(change: Thunk<Promise<Result<T>>>): Thunk<Promise<Result<T>>> =>
  async (dispatch) => {
    const result = await dispatch(change);
    return isOutcomeUnknown(result) ? dispatch(change) : result;
  };

/** Sends a change that may end the user's access: a refusal of the second attempt means that the first succeeded. */
const sendAccessChange =
  (send: () => Promise<unknown>): Thunk<Promise<Result<unknown>>> =>
  async (dispatch) => {
    const first = await dispatch(ask(send));
    if (!isOutcomeUnknown(first)) return first;
    const second = await dispatch(ask(send));
    return [403, 404].includes(second.error?.status_code ?? 0) ? { data: true } : second;
  };

/** Sends a deletion, which may arrive twice. It also succeeds when somebody else has already deleted the record. */
export const removal =
  (send: () => Promise<unknown>): Thunk<Promise<Result<unknown>>> =>
  async (dispatch) => {
    const result = await dispatch(sendAccessChange(send));
    return result.error?.status_code === 404 ? { data: true } : result;
  };

const turns = new Map<string, Promise<unknown>>();

/** Resolves when the change is over, but no later than `maxDelay` after the end of the previous turn. */
async function waitForTurnEnd(
  change: Promise<unknown>,
  previous: Promise<unknown> | undefined,
  maxDelay: Ms,
) {
  await previous;
  await endsWithin(maxDelay, change);
}

/**
 * Sends changes with the same key one after another, because a slow one would undo those after it. `timeout` limits
 * how long a change that hangs blocks the next one.
 */
export function runInOrder<T>(
  key: string,
  change: Thunk<Promise<Result<T>>>,
  timeout?: Ms,
): Thunk<Promise<Result<T>>> {
  return (dispatch, getState) => {
    const ownKey = `${getVisitKey(getState())}/${key}`;
    const previousTurn = turns.get(ownKey);
    const started = dispatch(
      previousTurn
        ? request(async (guardedDispatch) => {
            await previousTurn;
            const { data, error } = await guardedDispatch(change);
            if (error) throw error;
            return data;
          })
        : change,
    );
    const turn = timeout ? waitForTurnEnd(started, previousTurn, timeout) : started;
    turns.set(ownKey, turn);
    return started.finally(() => turns.get(ownKey) === turn && turns.delete(ownKey));
  };
}

/** Sends a change that an event reports back, in order and with a retry. `subject` names what is changed. */
export const change = <T>(subject: string, send: (enterpriseId: Id) => Promise<T>) =>
  runInOrder(subject, retryIfUnanswered(ask(send)));

/** Like `change`, for the people of a subject: users may remove themselves or hand over their role. */
export const changeParticipants = (subject: string, send: () => Promise<unknown>) =>
  runInOrder(subject, sendAccessChange(send));

/**
 * Keeps only the result of the newest request: older ones resolve to undefined.
 *
 *     const [latest] = useState(latestOnly);
 *     const result = await latest(dispatch(searchStaffs(query)));
 *     if (result?.data) setStaffs(result.data);
 */
export function latestOnly() {
  let latestCallId = 0;
  const latest = async <T>(pending: Promise<T>): Promise<T | undefined> => {
    const callId = ++latestCallId;
    const answer = await pending;
    return callId === latestCallId ? answer : undefined;
  };
  return Object.assign(latest, { cancel: () => void latestCallId++ });
}
