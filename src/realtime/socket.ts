import { Platform } from "react-native";

import { forceLogout } from "@/actions/session/forceLogout";
import { Client1 } from "@/client/client1";
import { GeneralTypes } from "@/constants/actionTypes";
import { FileLogger } from "@/platform/fileLog";
import { SESSION_REFUSED } from "@/platform/socket";
import type { Id } from "@/records/common";
import { getConfig } from "@/store/general/selectors";
import type { Thunk } from "@/store/types";

import { receiveEvent, startFollowingEvents, stopFollowingEvents } from "./catchUp";
import { SocketConnection } from "./socketConnection";

let connection: SocketConnection | undefined;
let typingSentAt = 0;

/** Opens a new connection and closes the previous one. Throws when the service's address is invalid. */
export const init = (): Thunk<void> => (dispatch, getState) => {
  const { url, origin } = getSocketAddress(Client1.getUrl(), getConfig(getState()));
  const session = Client1.getSession();
  let shownToken = "";
  connection?.close();
  void dispatch(startFollowingEvents());
  connection = new SocketConnection(url, origin, () => (shownToken = Client1.getToken()), {
    onConnecting() {
      FileLogger.info("Websocket connecting! ", { connectionUrl: url });
      dispatch({ type: GeneralTypes.WEBSOCKET_REQUEST });
    },
    onConnected: () => dispatch({ type: GeneralTypes.WEBSOCKET_SUCCESS, timestamp: Date.now() }),
    onEvent: (message) => dispatch(receiveEvent(message)),
    onError(message) {
      FileLogger.error("Websocket error! ", message);
      if (message !== SESSION_REFUSED) return;
      // The service refused a token that was renewed in the meantime. The next socket sends the new token.
      const isSame = session === Client1.getSession();
      if (isSame && shownToken && shownToken !== Client1.getToken()) return;
      dispatch(close());
      forceLogout(dispatch, session);
    },
    onClosed(failures) {
      FileLogger.info("Websocket closed! ", { failures });
      dispatch({ type: GeneralTypes.WEBSOCKET_FAILURE, timestamp: Date.now(), error: failures });
      void dispatch(stopFollowingEvents());
    },
  });
};

/** Closes the connection until the next `init`. */
export const close = (): Thunk<void> => (dispatch) => {
  connection?.close();
  connection = undefined;
  dispatch({ type: GeneralTypes.WEBSOCKET_CLOSED, timestamp: Date.now() });
  void dispatch(stopFollowingEvents());
};

/** Replaces a connection that seems to be dead. */
export const renew = (): Thunk<void> => () => connection?.renew();

/** Tells the other members of the channel that the user is typing, as often as the service's settings allow. */
export const userTyping =
  (channelId: Id, parentId: Id | ""): Thunk<void> =>
  (_, getState) => {
    const config = getConfig(getState());
    const interval = parseInt(config.TimeBetweenUserTypingUpdatesMilliseconds ?? "", 10);
    if (config.EnableUserTypingMessages !== "true" || !(Date.now() - typingSentAt > interval)) return;
    connection?.sendMessage("user_typing", { channel_id: channelId, parent_id: parentId });
    typingSentAt = Date.now();
  };

// The service replies to the following messages, but nothing uses the replies yet.

export const ping = () => connection?.sendMessage("ping", null);

/** Asks who is online. */
export const getStatuses = () => connection?.sendMessage("get_statuses", null);
export const getStatusesByIds = (userIds: Id[]) =>
  connection?.sendMessage("get_statuses_by_ids", { user_ids: userIds });

/** Returns the socket's URL and the `origin` that phones send to the service; browsers send it by themselves. */
export function getSocketAddress(serverUrl: string, config: Record<string, string | undefined>) {
  const base = config.WebsocketURL || serverUrl;
  const [, scheme, secure, host, path] = /^(http|ws)(s?):\/\/([^/]+)(.*)$/.exec(base) ?? [];
  if (!host) throw new Error(`websocket failed to parse origin from ${base}`);

  const route = `${Client1.getUrlVersion()}/websocket`;
  const named = Platform.OS === "android" ? host.replace(/:(80|443)$/, "") : host;
  const origin = `${scheme}${secure}://${named}`;
  if (Platform.OS !== "web") return { url: base + route, origin };

  const port = secure ? config.WebsocketSecurePort || "443" : config.WebsocketPort || "80";
  const fullHost = /:\d+$/.test(host) ? host : `${host}:${port}`;
  return { url: `ws${secure}://${fullHost}${path}${route}`, origin };
}
