import type { UncaughtErrorHandlers } from "./uncaughtErrors";

export type { UncaughtErrorHandlers };

/** Replaces the browser's handling of uncaught errors. Development builds keep their own error screen. */
export function handleUncaughtErrors(handlers: UncaughtErrorHandlers): void {
  if (__DEV__) return;
  window.addEventListener("error", ({ error }) => {
    // The server has sent a page instead of a screen's code. That screen shows the error, and the others still work.
    if (error instanceof SyntaxError) handlers.onRejection(error);
    // An event without an error is a notice of the browser (a resize loop) or comes from a foreign script.
    else if (error) handlers.onError(error, true);
  });
  window.addEventListener("unhandledrejection", ({ reason }) => handlers.onRejection(reason));
}
