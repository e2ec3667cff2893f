import { devicePolicy } from "./devicePolicy";

export interface UncaughtErrorHandlers {
  /** Called for an uncaught exception. `isFatal`: the script was interrupted in something that it cannot finish. */
  onError(error: unknown, isFatal: boolean): void;
  /** Called when a promise is rejected without a handler. The app continues. */
  onRejection(error: unknown): void;
  /** Called when the last run of the app ended with a native crash, which the text describes. */
  onNativeCrash(description: string): void;
}

interface HermesInternal {
  enablePromiseRejectionTracker?(options: {
    allRejections: boolean;
    onUnhandled(id: number, error: unknown): void;
  }): void;
}

/** Replaces the system's handling of uncaught errors. Development builds keep their own error screen. */
export function handleUncaughtErrors(handlers: UncaughtErrorHandlers): void {
  const crash = devicePolicy?.takeNativeCrash();
  if (crash) handlers.onNativeCrash(crash);
  if (__DEV__) return;
  ErrorUtils.setGlobalHandler((error: unknown, isFatal) => handlers.onError(error, isFatal === true));
  (globalThis as { HermesInternal?: HermesInternal }).HermesInternal?.enablePromiseRejectionTracker?.({
    allRejections: true,
    onUnhandled: (_, error) => handlers.onRejection(error),
  });
}
