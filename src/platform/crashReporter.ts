export interface CrashReporter {
  /** No data leaves the phone before this is called. */
  start(clientKey: string, options: object): void;
  addBreadcrumb(breadcrumb: { category: string; message: string; data?: Record<number, string> }): void;
  setUserContext(user: { userID: string; email: string; username: string; extra: object }): void;
  setExtraContext(extra: object): void;
  setTagsContext(tags: Record<string, string | undefined>): void;
  captureException(error: unknown, details: { logger: string }): void;
  captureMessage(message: string, details: { logger: string }): void;
}

const ignore = () => undefined;

/** The app includes no crash reporter. A build that needs one connects its functions here. */
export const crashReporter: CrashReporter = {
  start: ignore,
  addBreadcrumb: ignore,
  setUserContext: ignore,
  setExtraContext: ignore,
  setTagsContext: ignore,
  captureException: ignore,
  captureMessage: ignore,
};
