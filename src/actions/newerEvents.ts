/**
 * A response can be older than events that arrived while the request was in flight. Each request therefore gathers
 * these events and applies them again to the data that it stores. So lists that are loaded only once stay correct, and
 * a late response to a user's change doesn't undo a newer change.
 */
import type { Action } from "@/store/action";
import type { RootState, Thunk } from "@/store/types";

/** Applies events, oldest first, to a state that may already contain their changes. */
type ReplayEvents<Event> = (state: RootState, events: Event[]) => RootState;

interface PendingRequest {
  events: unknown[];
  replay?: ReplayEvents<unknown>;
  ended: Promise<void>;
}

/** One entry for each request in flight. */
const pendingRequests = new Set<PendingRequest>();

export function addEventToPendingRequests<Event>(event: Event, replayEvents: ReplayEvents<Event>) {
  for (const request of pendingRequests) {
    request.events.push(event);
    request.replay = replayEvents as ReplayEvents<unknown>;
  }
}

/**
 * Returns a promise for each request in flight, which resolves when the request has ended. For events that only say
 * that data must be loaded again: the older responses may overwrite the reloaded data.
 */
export const getPendingRequests = () => [...pendingRequests].map(({ ended }) => ended);

/** Gathers the events for one request, from now until `stop`. */
export function collectNewerEvents() {
  let end = () => {};
  const pendingRequest: PendingRequest = { events: [], ended: new Promise((resolve) => (end = resolve)) };
  pendingRequests.add(pendingRequest);
  return {
    stop() {
      pendingRequests.delete(pendingRequest);
      end();
    },
    /** Returns the events gathered so far, oldest first. */
    getEvents: (): readonly unknown[] => pendingRequest.events,
    /** Dispatches an action of the request, then applies the gathered events to the data that it stored. */
    store:
      (action: Action): Thunk<Action> =>
      (dispatch, getState) => {
        const { entities: before } = getState();
        dispatch(action);
        const state = getState();
        if (pendingRequest.replay && state.entities !== before) {
          const replayedState = pendingRequest.replay(state, pendingRequest.events);
          const entities = merge(before, state.entities, replayedState.entities);
          if (entities !== state.entities) dispatch({ type: "CAUGHT_UP", data: { ...state, entities } });
        }
        return action;
      },
  };
}

const isMap = (value: unknown): value is Record<string, unknown> =>
  Object.prototype.toString.call(value) === "[object Object]";

/**
 * Returns `replayed` where the request has changed the state. Everything else stays as in `received`: it already
 * includes the events, and perhaps newer data.
 */
function merge<T>(before: T, received: T, replayed: T): T {
  if (replayed === received || !isMap(before) || !isMap(received) || !isMap(replayed)) return replayed;
  const merged: Record<string, unknown> = {};
  for (const key of Object.keys({ ...received, ...replayed })) {
    if (key in received && received[key] === before[key]) merged[key] = received[key];
    else if (key in replayed) merged[key] = merge(before[key], received[key], replayed[key]);
    // An event has removed the record, and a later response has restored it.
    else if (key in before) merged[key] = before[key];
  }
  return merged as T;
}
