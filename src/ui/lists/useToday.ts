import { useSyncExternalStore } from "react";

import { getTodayTimeStampOfZero } from "@/common/time";
import { onAppStateChange } from "@/platform/appState";

/** The midnight that has begun the day. Whoever shows times draws anew when the app comes back on another day. */
export const useToday = () => useSyncExternalStore(onAppStateChange, getTodayTimeStampOfZero);
