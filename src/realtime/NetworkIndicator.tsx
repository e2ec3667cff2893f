import { useEffect } from "react";

import { purgeOfflineStore } from "@/actions/session/general";
import { PushNotificationService } from "@/actions/session/pushNotifications";
import { logout } from "@/actions/session/signIn";
import { Client1 } from "@/client/client1";
import { AppEventBus } from "@/common/appEventBus";
import { RequestStatus } from "@/constants/domain";
import { HOUR, SECOND } from "@/constants/general";
import { alert } from "@/navigation/alert";
import { dismissOverlay, showOverlay } from "@/navigation/helpers";
import { getTree } from "@/navigation/nav";
import { mayHoldInput } from "@/navigation/tree";
import { FileLogger } from "@/platform/fileLog";
import { sendRequest } from "@/platform/http";
import { isConnected, onConnectionChange } from "@/platform/network";
import { connection } from "@/store/device/actions";
import { getAppState, getConfig, getLastEventAt } from "@/store/general/selectors";
import { useDispatch, useSelector } from "@/store/hooks";
import { getTotalEnterpriseUnreadCount } from "@/store/posts/selectors";
import type { Thunk } from "@/store/types";

import { close, init, renew } from "./socket";

/** After this many consecutive failures the user counts as offline. The socket still keeps reconnecting. */
const MAX_FAILURES = 3;

/**
 * Keeps the socket open while the app is in the foreground, and shows the number of unread messages on the app's icon.
 * Renders nothing.
 */
export function NetworkIndicator() {
  const dispatch = useDispatch();
  const isActive = useSelector(getAppState);
  const unreadCount = useSelector(getTotalEnterpriseUnreadCount);
  const { status, error: failures } = useSelector((state) => state.requests.general.websocket);
  const isOpen = status === RequestStatus.SUCCESS;
  const isLost = Number(failures) >= MAX_FAILURES;

  useEffect(() => {
    if (!isActive) return;
    let isCancelled = false;
    const handleConnectionChange = (connected: boolean) => {
      if (isCancelled) return;
      dispatch(connection(connected));
      dispatch(connected ? open() : close());
    };
    void isConnected().then(handleConnectionChange);
    const unsubscribe = onConnectionChange(handleConnectionChange);
    return () => {
      isCancelled = true;
      unsubscribe();
      dispatch(close());
    };
  }, [dispatch, isActive]);

  useEffect(() => {
    if (isOpen || isLost) dispatch(connection(isOpen));
  }, [dispatch, isOpen, isLost]);

  useEffect(() => PushNotificationService.setApplicationIconBadgeNumber(unreadCount), [unreadCount]);
  useEffect(() => AppEventBus.on("check_connection", () => void dispatch(checkConnection())), [dispatch]);
  useEffect(showSyncIndicator, []);
  return null;
}

/** Whether the client was offline so long that everything is loaded again: the service may have dropped events. */
let isStale = false;

const open = (): Thunk<void> => (dispatch, getState) => {
  const { queueAt } = getLastEventAt(getState());
  const hours = Number(getConfig(getState()).CacheExpireIntervals || 12);
  // Up to this time no event can be missing, however long ago the last one came and whatever the phone's clock says.
  const since = Math.max(queueAt, getState().websocket.lastDisconnectAt);
  isStale = !!queueAt && (isStale || Date.now() - since > hours * HOUR);
  // The purge closes all screens, so it waits while an open form holds input.
  if (isStale && !getTree().layers.some(mayHoldInput)) {
    isStale = false;
    return void dispatch(purgeOfflineStore(close));
  }
  try {
    dispatch(init());
  } catch (error) {
    FileLogger.error("initWebSocket error! ", error);
    const logoutButton = { text: "退出账户", onPress: () => void dispatch(logout()) };
    alert("连接失败", "账户认证失败, 请重新登录!", [logoutButton], { cancelable: false });
  }
};

/** Renews the socket when the service does not respond. Any response will do, even an error status. */
const checkConnection = (): Thunk<Promise<void>> => async (dispatch) => {
  const url = `${Client1.getBaseRoute()}/system/ping?time=${Date.now()}`;
  const request = { method: "get", headers: {}, credentials: "omit", timeout: 3 * SECOND } as const;
  await sendRequest(url, request).catch(() => dispatch(renew()));
};

/** Shows an overlay during catch-ups, except for short ones, and keeps it up long enough to be read. */
function showSyncIndicator() {
  const overlays: Promise<string>[] = [];
  let timer: ReturnType<typeof setTimeout>;
  const stop = AppEventBus.on("modify_sync_data_status", (isRunning: boolean) => {
    clearTimeout(timer);
    if (isRunning) {
      timer = setTimeout(() => overlays.push(showOverlay("FourBallsLoading")), SECOND / 2);
    } else {
      for (const overlay of overlays.splice(0)) setTimeout(() => overlay.then(dismissOverlay), SECOND);
    }
  });
  return () => {
    stop();
    clearTimeout(timer);
  };
}
