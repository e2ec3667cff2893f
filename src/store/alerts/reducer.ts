import { UserTypes } from "@/constants/actionTypes";

import type { Action } from "../action";

export interface AlertsState {
  alertStack: unknown[];
}

const initialState: AlertsState = { alertStack: [] };

export function reducer(state = initialState, action: Action): AlertsState {
  return action.type === UserTypes.LOGOUT_SUCCESS ? initialState : state;
}
