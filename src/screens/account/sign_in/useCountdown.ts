import { useEffect, useState } from "react";

import { SECOND } from "@/constants/general";

/** Seconds left, 0 while it does not run. By the clock: the app is away while the user reads the message. */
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
