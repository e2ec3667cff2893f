import { useEffect, useEffectEvent, useRef } from "react";

import { useSelector } from "@/store/hooks";

/** Calls `callback` whenever the connection to the service is restored, for example to retry failed requests. */
export function useReconnected(callback: () => void) {
  const connectedAt = useSelector((state) => state.websocket.lastConnectAt);
  const previous = useRef(connectedAt);
  const report = useEffectEvent(callback);
  useEffect(() => {
    if (previous.current === connectedAt) return;
    previous.current = connectedAt;
    report();
  }, [connectedAt]);
}
