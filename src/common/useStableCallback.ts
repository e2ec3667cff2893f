import { useCallback, useLayoutEffect, useRef } from "react";

/** Returns a function that never changes and calls the latest `callback`: for timers, lists and anything made once. */
export function useStableCallback<A extends unknown[], R>(callback: (...args: A) => R): (...args: A) => R {
  const latest = useRef(callback);
  useLayoutEffect(() => void (latest.current = callback));
  return useCallback((...args: A) => latest.current(...args), []);
}
