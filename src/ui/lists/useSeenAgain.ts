import { useContext, useEffect, useEffectEvent, useRef } from "react";

import { ScreenId } from "@/navigation/useLeaveQuestion";

import { useIsSeen } from "./useIsSeen";

/** Calls `callback` whenever the user returns to the screen. For data that no event updates. */
export function useSeenAgain(callback: () => unknown) {
  const isSeen = useIsSeen(useContext(ScreenId));
  const wasSeen = useRef(true);
  const report = useEffectEvent(callback);
  useEffect(() => {
    if (isSeen && !wasSeen.current) report();
    wasSeen.current = isSeen;
  }, [isSeen]);
}
