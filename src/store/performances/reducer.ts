import { EnterpriseTypes, PerformanceTypes, UserTypes } from "@/constants/actionTypes";

import type { Action } from "../action";
import { reduceNextState } from "../reducerHelpers";

export interface PerformancesState {
  /** The number of the user's open to-do items in the current enterprise; null until it is loaded. */
  todoCount: number | null;
}

const initialState: PerformancesState = { todoCount: null };

export function reducer(state = initialState, action: Action): PerformancesState {
  switch (action.type) {
    case PerformanceTypes.RECEIVED_TODO_COUNT:
      return reduceNextState({ todoCount: action.data }, state);
    case EnterpriseTypes.CHECKOUT_ENTERPRISE:
    case UserTypes.LOGOUT_SUCCESS:
      return initialState;
    default:
      return state;
  }
}
