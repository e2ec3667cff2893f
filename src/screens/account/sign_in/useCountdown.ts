import { useEffect, useState } from "react";

import { SECOND } from "@/constants/general";

/**
 * Returns the seconds left, or 0 while the countdown is not running. The time is measured by the clock, because the app
 * is in the background while the user reads the text message.
 */
export function useCountdown(seconds: number) {
  const [left, setLeft] = useState(0);
  const isRunning = left > 0;

  useEffect(() => {
    if (!isRunning) return;
    const end = Date.now() + seconds * SECOND;
    const tick = () => setLeft(Math.max(0, Math.round((end - Date.now()) / SECOND)));
    const timer = setInterval(tick, SECOND);
    return () => clearInterval(timer);
  }, [isRunning, seconds]);

  return { left, start: () => setLeft(seconds), stop: () => setLeft(0) };
}
