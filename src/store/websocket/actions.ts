import type { GeneralTypes } from "@/constants/actionTypes";
import type { Ms } from "@/records/common";

export type WebsocketAction =
  | { type: typeof GeneralTypes.WEBSOCKET_REQUEST }
  | { type: typeof GeneralTypes.WEBSOCKET_SUCCESS | typeof GeneralTypes.WEBSOCKET_CLOSED; timestamp: Ms }
  /** `error` is the number of times that the socket has closed since it was last open. */
  | { type: typeof GeneralTypes.WEBSOCKET_FAILURE; timestamp: Ms; error: number };
