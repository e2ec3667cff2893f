import { rest } from "@/client/requests";
import { AppEventBus } from "@/common/appEventBus";
import type { RequestError } from "@/common/result";
import { ErrorTypes } from "@/constants/actionTypes";

import type { Thunk } from "../types";
import type { SerializedError } from "./actions";
import { getLogErrorAction } from "./actions";

/** Reports an unexpected error to the service and records it. Never fails. */
export const logError =
  (error: RequestError, displayable = false): Thunk<Promise<{ data: true }>> =>
  async (dispatch) => {
    if (error.server_error_id === "api.context.session_expired.app_error") return { data: true };

    const record = serialize(error);
    // The service knows its own errors, and cannot be told that it cannot be reached.
    if (!error.server_error_id && !error.stack?.includes("TypeError: Failed to fetch")) {
      await rest.logClientError(JSON.stringify(record)).catch(() => undefined);
    }
    AppEventBus.emit(ErrorTypes.LOG_ERROR, error);
    dispatch(getLogErrorAction(record, displayable));
    return { data: true };
  };

/** Errors hide these three members from JSON. */
const serialize = (error: RequestError): SerializedError => ({
  ...error,
  name: error.name,
  message: error.message,
  stack: error.stack,
});
