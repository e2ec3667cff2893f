import { ErrorTypes } from "@/constants/actionTypes";

import type { Action } from "../action";
import type { ErrorEntry } from "./actions";

/** The list is stored and survives every logout, so its length must be limited. */
const MAX_ENTRIES = 100;

export function reducer(state: ErrorEntry[] = [], action: Action): ErrorEntry[] {
  switch (action.type) {
    case ErrorTypes.LOG_ERROR: {
      const { displayable, error } = action;
      return [...state, { displayable, error, date: new Date().toUTCString() }].slice(-MAX_ENTRIES);
    }
    case ErrorTypes.DISMISS_ERROR:
      return action.index in state ? state.filter((_, index) => index !== action.index) : state;
    case ErrorTypes.CLEAR_ERRORS:
      return state.length ? [] : state;
    case ErrorTypes.RESTORE_ERRORS:
      return action.data;
    default:
      return state;
  }
}
