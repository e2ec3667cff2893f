/** The error of a failed request. `server_error_id` and `status_code` come from the service's own error body. */
export interface RequestError extends Error {
  url?: string;
  server_error_id?: string;
  status_code?: number;
  /** The response came after the enterprise was left or entered again, so the caller has to repeat the request. */
  isOutdated?: true;
  intl?: { id: string; defaultMessage: string; values?: Record<string, string | number> };
}

/** Whether the service would refuse the request again. False if it was only too busy, or has refused the session. */
export const isPermanentError = ({ status_code = 0 }: RequestError) =>
  Math.floor(status_code / 100) === 4 && ![401, 408, 429].includes(status_code);

/** Whether the service has refused the session. A 401 without an id means a missing client certificate. */
export const isSessionRefused = ({ status_code, server_error_id }: RequestError) =>
  status_code === 401 && !!server_error_id;

/** What an asynchronous action resolves to; it never throws for a failed request. */
export type Result<T> = { data: T; error?: undefined } | { error: RequestError; data?: undefined };

/** Whether there was no response. The service may have carried out the request all the same. */
export const isOutcomeUnknown = ({ error }: { error?: RequestError }) =>
  !!error && !error.status_code && !error.isOutdated;

/** Whether a retry is useless, because the request has succeeded or failed for a permanent reason. */
export const hasFinalResult = ({ error }: { error?: RequestError }) => !error || isPermanentError(error);
