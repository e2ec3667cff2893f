import { rest } from "@/client/requests";
import { AppEventBus } from "@/common/appEventBus";
import type { RequestError } from "@/common/result";

import type { Thunk } from "../types";
import type { SerializedError } from "./actions";
import { getLogErrorAction } from "./actions";

/** Reports an unexpected error to the service and records it. Never fails. */
export const logError =
  (error: RequestError, displayable = false): Thunk<Promise<{ data: true }>> =>
  async (dispatch) => {
    // A session that ends is no fault, nor is what it leaves behind.
    if (error.isOutdated || error.server_error_id === "api.context.session_expired.app_error")
      return { data: true };

    const [record, text] = serialize(error);
    // The service knows its own errors, and cannot be told that it cannot be reached.
    if (!error.server_error_id && !error.stack?.includes("TypeError: Failed to fetch")) {
      await rest.logClientError(text).catch(() => undefined);
    }
    AppEventBus.emit("LOG_ERROR", error);
    dispatch(getLogErrorAction(record, displayable));
    return { data: true };
  };

/** A record that can be stored, and its text. What cannot be written as JSON would stop all storing. */
function serialize(error: RequestError): [SerializedError, string] {
  // Errors hide these three members from JSON.
  const { name, message, stack } = error;
  const whole = { ...error, name, message, stack };
  try {
    return [whole, JSON.stringify(whole)];
  } catch {
    const essence = { name, message, stack };
    return [essence, JSON.stringify(essence)];
  }
}
