import { EnterpriseTypes, GeneralTypes, UserTypes } from "@/constants/actionTypes";

import type { Action } from "../action";
import { combineMaps, reduceNextState } from "../reducerHelpers";
import type { LastEventAt } from "./actions";

export interface GeneralState {
  /** The service's settings for clients, by name. */
  config: Record<string, string | undefined>;
  /** Whether the app is in the foreground. */
  appState: boolean;
  credentials: { url?: string };
  deviceToken: string;
  serverVersion: string;
  lastEventAt: LastEventAt;
  dataRetentionPolicy: Record<string, unknown>;
  timezones: string[];
  currentPath: string;
}

const initialState: GeneralState = {
  config: {},
  appState: false,
  credentials: {},
  deviceToken: "",
  serverVersion: "",
  lastEventAt: { queueAt: 0, overrideAt: 0 },
  dataRetentionPolicy: {},
  timezones: [],
  currentPath: "",
};

export function reducer(state = initialState, action: Action): GeneralState {
  const next = (changes: Partial<GeneralState>) => reduceNextState({ ...state, ...changes }, state);

  switch (action.type) {
    case GeneralTypes.CLIENT_CONFIG_RECEIVED:
      return next({ config: combineMaps(state.config, action.data) });
    case GeneralTypes.CLIENT_CONFIG_RESET:
      return next({ config: initialState.config });
    case GeneralTypes.RECEIVED_APP_STATE:
      return next({ appState: action.data });
    case GeneralTypes.RECEIVED_APP_DEVICE_TOKEN:
      return next({ deviceToken: action.data });
    case GeneralTypes.RECEIVED_SERVER_VERSION:
      return next({ serverVersion: action.data });
    case GeneralTypes.RECEIVED_APP_CREDENTIALS:
      return next({ credentials: combineMaps(state.credentials, action.data) });
    case GeneralTypes.RECEIVED_LAST_EVENT_AT:
      return next({ lastEventAt: moveForward(state.lastEventAt, action.lastEventAt) });
    case UserTypes.LOGIN_SUCCESS:
    case EnterpriseTypes.CHECKOUT_ENTERPRISE:
      return next({ lastEventAt: initialState.lastEventAt });
    case UserTypes.LOGOUT_SUCCESS: {
      const { appState, deviceToken, currentPath } = state;
      return next({ ...initialState, appState, deviceToken, currentPath });
    }
    default:
      return state;
  }
}

function moveForward(known: LastEventAt, received: LastEventAt | undefined) {
  if (!received) return known;
  return reduceNextState(
    {
      queueAt: Math.max(known.queueAt, received.queueAt || 0),
      overrideAt: Math.max(known.overrideAt, received.overrideAt || 0),
    },
    known,
  );
}
