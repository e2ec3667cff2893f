/** What a failed request leaves: `server_error_id` and `status_code` come from the service's own error body. */
export interface RequestError extends Error {
  url?: string;
  server_error_id?: string;
  status_code?: number;
  /** The answer came after the enterprise was left or entered anew: whoever still waits has to ask again. */
  isOutdated?: true;
  intl?: { id: string; defaultMessage: string; values?: Record<string, string | number> };
}

/** What the service refuses once it refuses again, unless it was only too busy or has refused the session. */
export const isPermanentError = ({ status_code = 0 }: RequestError) =>
  Math.floor(status_code / 100) === 4 && ![401, 408, 429].includes(status_code);

/** Without an id it is not the service that refuses, but a page about a certificate in its place. */
export const isSessionRefused = ({ status_code, server_error_id }: RequestError) =>
  status_code === 401 && !!server_error_id;

/** What an asynchronous action resolves to; it never throws for a failed request. */
export type Result<T> = { data: T; error?: undefined } | { error: RequestError; data?: undefined };

/** No answer came: the service may have done it all the same. */
export const isOutcomeUnknown = ({ error }: { error?: RequestError }) =>
  !!error && !error.status_code && !error.isOutdated;

/** Whether there is nothing to gain from asking again: only failures that can pass are worth that. */
export const hasFinalResult = ({ error }: { error?: RequestError }) => !error || isPermanentError(error);
