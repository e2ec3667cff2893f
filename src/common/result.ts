/** What a failed request leaves: `server_error_id` and `status_code` come from the service's own error body. */
export interface RequestError extends Error {
  url?: string;
  server_error_id?: string;
  status_code?: number;
  /** The answer came after the enterprise was left or entered anew: whoever still waits has to ask again. */
  isOutdated?: true;
  intl?: { id: string; defaultMessage: string; values?: Record<string, string | number> };
}

/** What an asynchronous action resolves to; it never throws for a failed request. */
export type Result<T> = { data: T; error?: undefined } | { error: RequestError; data?: undefined };
