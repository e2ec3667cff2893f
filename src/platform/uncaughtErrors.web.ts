import { noteSpoiltCode } from "./newVersion.web";
import type { UncaughtErrorHandlers } from "./uncaughtErrors";

export type { UncaughtErrorHandlers };

/**
 * A script that never ran: in the place of a screen's code the server, or a network that wants a sign-in, has answered
 * with a page. The screen tells of it. Only what ran has a stack of calls.
 */
const isUnreadable = (error: unknown) => error instanceof SyntaxError && !/\n|@/.test(error.stack ?? "");

/** Takes over what the system does with uncaught errors. Development builds keep their own error screen. */
export function handleUncaughtErrors(handlers: UncaughtErrorHandlers): void {
  if (__DEV__) return;
  window.addEventListener("error", ({ error }) => {
    if (isUnreadable(error)) return noteSpoiltCode();
    // Without an error it is a notice of the browser (a resize loop) or comes from a foreign script.
    if (error) handlers.onError(error, true);
  });
  window.addEventListener("unhandledrejection", ({ reason }) => handlers.onRejection(reason));
}
