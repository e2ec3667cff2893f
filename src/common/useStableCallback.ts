import { useCallback, useLayoutEffect, useRef } from "react";

/** The function of the last drawing behind one that stays the same: for timers, lists and whatever is made only once. */
export function useStableCallback<A extends unknown[], R>(callback: (...args: A) => R): (...args: A) => R {
  const latest = useRef(callback);
  useLayoutEffect(() => void (latest.current = callback));
  return useCallback((...args: A) => latest.current(...args), []);
}
