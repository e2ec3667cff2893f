import { GeneralTypes, UserTypes } from "@/constants/actionTypes";
import type { Ms } from "@/records/common";

import type { Action } from "../action";

export interface WebsocketState {
  connected: boolean;
  lastConnectAt: Ms;
  lastDisconnectAt: Ms;
}

const initialState: WebsocketState = { connected: false, lastConnectAt: 0, lastDisconnectAt: 0 };

export function reducer(state = initialState, action: Action): WebsocketState {
  switch (action.type) {
    case GeneralTypes.WEBSOCKET_SUCCESS:
      return state.connected ? state : { ...state, connected: true, lastConnectAt: action.timestamp };
    case GeneralTypes.WEBSOCKET_FAILURE:
    case GeneralTypes.WEBSOCKET_CLOSED:
      return state.connected ? { ...state, connected: false, lastDisconnectAt: action.timestamp } : state;
    case UserTypes.LOGOUT_SUCCESS:
      return initialState;
    default:
      return state;
  }
}
