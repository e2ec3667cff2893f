import type { UncaughtErrorHandlers } from "./uncaughtErrors";

export type { UncaughtErrorHandlers };

/** Takes over what the system does with uncaught errors. Development builds keep their own error screen. */
export function handleUncaughtErrors(handlers: UncaughtErrorHandlers): void {
  if (__DEV__) return;
  window.addEventListener("error", ({ error }) => {
    // A page has come in the place of a screen's code. That screen tells of it, and the others go on.
    if (error instanceof SyntaxError) handlers.onRejection(error);
    // Without an error it is a notice of the browser (a resize loop) or comes from a foreign script.
    else if (error) handlers.onError(error, true);
  });
  window.addEventListener("unhandledrejection", ({ reason }) => handlers.onRejection(reason));
}
