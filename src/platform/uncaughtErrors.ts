import { devicePolicy } from "./devicePolicy";

export interface UncaughtErrorHandlers {
  /** An exception that no code caught. `isFatal`: the script was in the middle of something that it cannot finish. */
  onError(error: unknown, isFatal: boolean): void;
  /** A promise that failed with nobody waiting for it; the app goes on. */
  onRejection(error: unknown): void;
  /** The app's last run ended in native code; the text describes how. */
  onNativeCrash(description: string): void;
}

interface HermesInternal {
  enablePromiseRejectionTracker?(options: {
    allRejections: boolean;
    onUnhandled(id: number, error: unknown): void;
  }): void;
}

/** Takes over what the system does with uncaught errors. Development builds keep their own error screen. */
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
