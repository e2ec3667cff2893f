import { Dimensions } from "react-native";

import { UserTypes } from "@/constants/actionTypes";
import { DeviceTypes } from "@/constants/views";

import type { Action } from "../action";
import { reduceNextState } from "../reducerHelpers";
import type { Orientation } from "./actions";

export interface DeviceState {
  /** Whether the network can be reached. */
  connection: boolean;
  dimension: { deviceHeight: number; deviceWidth: number };
  isTablet: boolean;
  orientation: Orientation;
}

function createInitialState(): DeviceState {
  const { height, width } = Dimensions.get("window");
  return {
    connection: true,
    dimension: { deviceHeight: height, deviceWidth: width },
    isTablet: false,
    orientation: "PORTRAIT",
  };
}

export function reducer(state = createInitialState(), action: Action): DeviceState {
  const next = (changes: Partial<DeviceState>) => reduceNextState({ ...state, ...changes }, state);

  switch (action.type) {
    case DeviceTypes.CONNECTION_CHANGED:
      return next({ connection: action.data });
    case DeviceTypes.DEVICE_DIMENSIONS_CHANGED:
      return next({ dimension: reduceNextState(action.data, state.dimension) });
    case DeviceTypes.DEVICE_TYPE_CHANGED:
      return next({ isTablet: action.data });
    case DeviceTypes.DEVICE_ORIENTATION_CHANGED:
      return next({ orientation: action.data });
    case UserTypes.LOGOUT_SUCCESS:
      return next({ connection: true });
    default:
      return state;
  }
}
