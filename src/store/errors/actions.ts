import { ErrorTypes } from "@/constants/actionTypes";

/** An error as a record that can be stored and sent. */
export interface SerializedError {
  name?: string;
  message: string;
  stack?: string;
  [detail: string]: unknown;
}

export interface ErrorEntry {
  /** Whether it may be shown to the user. */
  displayable: boolean;
  error: SerializedError;
  /** In the format of HTTP dates. */
  date: string;
}

export const getLogErrorAction = (error: SerializedError, displayable = false) => ({
  type: ErrorTypes.LOG_ERROR,
  displayable,
  error,
});

export const dismissError = (index: number) => ({ type: ErrorTypes.DISMISS_ERROR, index });

export const clearErrors = () => ({ type: ErrorTypes.CLEAR_ERRORS });

type Creators = typeof import("./actions");

export type ErrorsAction =
  ReturnType<Creators[keyof Creators]> | { type: typeof ErrorTypes.RESTORE_ERRORS; data: ErrorEntry[] };
