import type { RequestError, Result } from "@/common/result";
import type { Formatter, MessageDescriptor, MessageValues } from "@/i18n/formatter";
import { alert, type AlertButton } from "@/navigation/alert";

/** The one alert for failures that the service names; a failure without an id shows nothing. */
export function alertError(serverErrorId: string | undefined) {
  if (serverErrorId) alert("不可预见错误", "", [{ text: "确定" }]);
}

export const alertPrompt = (title: string) => alert(title, "", [{ text: "我知道了" }]);

/** Shows the error's own message, or the given one when the service could not be reached. */
export function alertErrorWithFallback(
  intl: Formatter,
  error: Pick<RequestError, "message">,
  fallback: MessageDescriptor,
  values?: MessageValues,
  buttons?: AlertButton[],
) {
  const told = error.message && error.message !== "Network request failed";
  alert("", told ? error.message : intl.formatMessage(fallback, values), buttons);
}

/** Tells of the first result that was refused for want of rights. */
export function alertErrorIfInvalidPermissions(results: Result<unknown> | Result<unknown>[]) {
  const refused = [results].flat().find(({ error }) => error?.status_code === 403);
  if (refused?.error) alert(refused.error.message);
}
