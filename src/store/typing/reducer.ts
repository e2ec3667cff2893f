import { WebsocketEvents } from "@/constants/domain";
import type { Id, Ms } from "@/records/common";

import type { Action } from "../action";

/** The time of the last typing event, by the event's `id` and `userId`. */
export type TypingState = Record<string, Record<Id, Ms> | undefined>;

const initialState: TypingState = {};

export function reducer(state = initialState, action: Action): TypingState {
  switch (action.type) {
    case WebsocketEvents.TYPING: {
      const { id, userId, now } = action.data;
      return id && userId ? { ...state, [id]: { ...state[id], [userId]: now } } : state;
    }
    case WebsocketEvents.STOP_TYPING: {
      const { id, userId, now } = action.data;
      const { [userId]: typedAt, ...others } = state[id] ?? {};
      // The user has typed again since this stop was scheduled.
      if (typedAt === undefined || typedAt > now) return state;

      const { [id]: _, ...otherChannels } = state;
      return Object.keys(others).length ? { ...state, [id]: others } : otherChannels;
    }
    default:
      return state;
  }
}
