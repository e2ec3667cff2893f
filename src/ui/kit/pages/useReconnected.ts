import { useEffect, useEffectEvent, useRef } from "react";
import { useSelector } from "react-redux";
import type { RootState } from "@/store/types";

/** Calls back whenever the connection to the service is open again: the moment to repeat what has failed without it. */
export function useReconnected(callback: () => void) {
  const connectedAt = useSelector((state: RootState) => state.websocket.lastConnectAt);
  const known = useRef(connectedAt);
  const report = useEffectEvent(callback);
  useEffect(() => {
    if (known.current === connectedAt) return;
    known.current = connectedAt;
    report();
  }, [connectedAt]);
}
