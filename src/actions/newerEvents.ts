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
  for (const gathered of pendingRequests) {
    gathered.events.push(event);
    gathered.replay = replayEvents as ReplayEvents<unknown>;
  }
}

/** Returns promises for the ends of all requests in flight, whose responses may overwrite newer data. */
export const getPendingRequests = () => [...pendingRequests].map(({ ended }) => ended);

/** Gathers the events for one request, from now until `stop`. */
export function collectNewerEvents() {
  let end = () => {};
  const gathered: PendingRequest = { events: [], ended: new Promise((resolve) => (end = resolve)) };
  pendingRequests.add(gathered);
  return {
    stop() {
      pendingRequests.delete(gathered);
      end();
    },
    /** Dispatches an action of the request, then applies the gathered events to the data that it stored. */
    store:
      (action: Action): Thunk<Action> =>
      (dispatch, getState) => {
        const { entities: before } = getState();
        dispatch(action);
        const state = getState();
        if (gathered.replay && state.entities !== before) {
          const told = gathered.replay(state, gathered.events);
          const entities = merge(before, state.entities, told.entities);
          if (entities !== state.entities) dispatch({ type: "CAUGHT_UP", data: { ...state, entities } });
        }
        return action;
      },
  };
}

const isMap = (value: unknown): value is Record<string, unknown> =>
  Object.prototype.toString.call(value) === "[object Object]";

/** Returns `told` where the request has changed the state, else `brought`, which may follow even newer events. */
function merge<T>(before: T, brought: T, told: T): T {
  if (told === brought || !isMap(before) || !isMap(brought) || !isMap(told)) return told;
  const merged: Record<string, unknown> = {};
  for (const key of Object.keys({ ...brought, ...told })) {
    if (key in brought && brought[key] === before[key]) merged[key] = brought[key];
    else if (key in told) merged[key] = merge(before[key], brought[key], told[key]);
  }
  return merged as T;
}
