import type { UncaughtErrorHandlers } from "./uncaughtErrors";

export type { UncaughtErrorHandlers };

/** Takes over what the system does with uncaught errors. Development builds keep their own error screen. */
export function handleUncaughtErrors(handlers: UncaughtErrorHandlers): void {
  if (__DEV__) return;
  window.addEventListener("error", ({ error }) => {
    // Without an error it is a notice of the browser (a resize loop) or comes from a foreign script.
    if (error) handlers.onError(error, true);
  });
  window.addEventListener("unhandledrejection", ({ reason }) => handlers.onRejection(reason));
}
