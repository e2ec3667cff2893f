import { useSyncExternalStore } from "react";

import { getTodayTimeStampOfZero } from "@/common/time";
import { MINUTE } from "@/constants/general";
import { onAppStateChange } from "@/platform/appState";

const listeners = new Set<() => void>();
const notifyListeners = () => listeners.forEach((notify) => notify());
let stopWatching: () => void;

/** Shares one timer that fires every minute. A timer set to midnight would be late after the computer was asleep. */
function watch(listener: () => void) {
  if (!listeners.size) {
    const timer = setInterval(notifyListeners, MINUTE);
    const stopListening = onAppStateChange(notifyListeners);
    stopWatching = () => {
      clearInterval(timer);
      stopListening();
    };
  }
  listeners.add(listener);
  return () => {
    listeners.delete(listener);
    if (!listeners.size) stopWatching();
  };
}

/** Returns the time at which today began. Components that use it are rendered again when the day changes. */
export const useToday = () => useSyncExternalStore(watch, getTodayTimeStampOfZero);
