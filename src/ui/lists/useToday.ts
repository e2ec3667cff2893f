import { useSyncExternalStore } from "react";

import { getTodayTimeStampOfZero } from "@/common/time";
import { MINUTE } from "@/constants/general";
import { onAppStateChange } from "@/platform/appState";

const listeners = new Set<() => void>();
const notifyListeners = () => listeners.forEach((tell) => tell());
let stopWatching: () => void;

/** One timer for all. It looks each minute: one that is set to midnight comes late when the computer has slept. */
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

/** The midnight that has begun the day. Whoever shows times is drawn anew on another day. */
export const useToday = () => useSyncExternalStore(watch, getTodayTimeStampOfZero);
