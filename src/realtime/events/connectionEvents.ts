import { Client1 } from "@/client/client1";
import { AppEventBus } from "@/common/appEventBus";
import { GeneralTypes } from "@/constants/actionTypes";
import { WebsocketEvents } from "@/constants/domain";
import type { Id } from "@/records/common";
import { getConfig } from "@/store/general/selectors";
import type { Thunk } from "@/store/types";

import type { EventFamily, WebsocketMessage } from "../eventFamily";

const handleHelloEvent =
  ({ data }: WebsocketMessage<{ server_version?: string }>): Thunk<void> =>
  () => {
    const version = data.server_version;
    if (!version || version === Client1.serverVersion) return;
    Client1.serverVersion = version;
    AppEventBus.emit("server_version_changed", version);
  };

/** Shows that a member is typing. The sign disappears after a while, unless the member keeps typing. */
const handleUserTypingEvent =
  ({ data, broadcast }: WebsocketMessage<{ user_id: Id; parent_id: Id | "" }>): Thunk<void> =>
  (dispatch, getState) => {
    const typing = { id: broadcast.channel_id + data.parent_id, userId: data.user_id, now: Date.now() };
    const interval = parseInt(getConfig(getState()).TimeBetweenUserTypingUpdatesMilliseconds ?? "", 10);
    dispatch({ type: WebsocketEvents.TYPING, data: typing });
    setTimeout(() => dispatch({ type: WebsocketEvents.STOP_TYPING, data: typing }), interval || 0);
  };

/** `config` holds the changed settings only. */
const handleConfigChangedEvent =
  ({ data: { config } }: WebsocketMessage<{ config: Record<string, string> }>): Thunk<void> =>
  (dispatch) => {
    AppEventBus.emit("config_changed", config);
    dispatch({ type: GeneralTypes.CLIENT_CONFIG_RECEIVED, data: config });
  };

const handleClearAllData = (): Thunk<void> => () => AppEventBus.emit("PURGE_APP");

export const connectionEvents: EventFamily = {
  [WebsocketEvents.HELLO]: { handle: handleHelloEvent },
  [WebsocketEvents.TYPING]: { handle: handleUserTypingEvent },
  [WebsocketEvents.CONFIG_CHANGED]: { handle: handleConfigChangedEvent },
  [WebsocketEvents.CLEAR_ALL_DATA]: { handle: handleClearAllData },
};
