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
    // An expired session is not an error, and neither is a response after a logout or an enterprise switch.
    if (error.isOutdated || error.server_error_id === "api.context.session_expired.app_error")
      return { data: true };

    const [record, text] = serialize(error);
    // The service already knows the errors that it returned, and cannot receive a report when it is unreachable.
    if (!error.server_error_id && !error.stack?.includes("TypeError: Failed to fetch")) {
      await rest.logClientError(text).catch(() => undefined);
    }
    AppEventBus.emit("LOG_ERROR", error);
    dispatch(getLogErrorAction(record, displayable));
    return { data: true };
  };

/** Returns a storable record and its JSON, without details that would make storing fail, such as cyclic references. */
function serialize(error: RequestError): [SerializedError, string] {
  // JSON omits these three properties of errors.
  const { name, message, stack } = error;
  const fullError = { ...error, name, message, stack };
  try {
    return [fullError, JSON.stringify(fullError)];
  } catch {
    const basicError = { name, message, stack };
    return [basicError, JSON.stringify(basicError)];
  }
}
