/**
 * An answer can be older than events that have come while it was under way. So each request gathers those events, and
 * they are told once more to what it has put into the store. Lists that are loaded once stay right by that, and a late
 * reply to one's own change undoes no newer one.
 */
import type { Action } from "@/store/action";
import type { RootState, Thunk } from "@/store/types";

/** What events, the oldest first, make of a state that may know of them already. */
type ReplayEvents<Event> = (state: RootState, events: Event[]) => RootState;

interface PendingRequest {
  events: unknown[];
  replay?: ReplayEvents<unknown>;
  ended: Promise<void>;
}

/** One for each request under way. */
const pendingRequests = new Set<PendingRequest>();

export function addEventToPendingRequests<Event>(event: Event, replayEvents: ReplayEvents<Event>) {
  for (const gathered of pendingRequests) {
    gathered.events.push(event);
    gathered.replay = replayEvents as ReplayEvents<unknown>;
  }
}

/** The ends of all that are under way now. For events that don't tell what has changed: it must be loaded again. */
export const getPendingRequests = () => [...pendingRequests].map(({ ended }) => ended);

/** For one request, from now until `stop`. */
export function collectNewerEvents() {
  let end = () => {};
  const gathered: PendingRequest = { events: [], ended: new Promise((resolve) => (end = resolve)) };
  pendingRequests.add(gathered);
  return {
    stop() {
      pendingRequests.delete(gathered);
      end();
    },
    /** Dispatches what the request has brought. */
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

/** `told` where the request has brought something. All else has followed the events before, and perhaps newer ones. */
function merge<T>(before: T, brought: T, told: T): T {
  if (told === brought || !isMap(before) || !isMap(brought) || !isMap(told)) return told;
  const merged: Record<string, unknown> = {};
  for (const key of Object.keys({ ...brought, ...told })) {
    if (key in brought && brought[key] === before[key]) merged[key] = brought[key];
    else if (key in told) merged[key] = merge(before[key], brought[key], told[key]);
  }
  return merged as T;
}
