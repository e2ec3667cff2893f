import type { Result } from "@/common/result";
import type { Formatter, MessageDescriptor, MessageValues } from "@/i18n/formatter";
import { alert, type AlertButton } from "@/navigation/alert";

/** Shows the same alert for every error id of the service. Without an id, it shows nothing. */
export function alertError(serverErrorId: string | undefined) {
  if (serverErrorId) alert("不可预见错误", "", [{ text: "确定" }]);
}

/** Shows an alert with a single button that closes it. */
export const alertPrompt = (title: string, message?: string) => alert(title, message, [{ text: "我知道了" }]);

/**
 * Shows the message of the error, or `fallback` if the error has no useful message.
 *
 * @public
 */
export function alertErrorWithFallback(
  { formatMessage }: Pick<Formatter, "formatMessage">,
  { message }: Pick<Error, "message">,
  fallback: MessageDescriptor,
  values?: MessageValues,
  buttons?: AlertButton[],
) {
  const hasServerMessage = message && message !== "Network request failed";
  alert("", hasServerMessage ? message : formatMessage(fallback, values), buttons);
}

/**
 * Shows the message of the first result that failed because the user lacks a permission (status 403).
 *
 * @public
 */
export function alertErrorIfInvalidPermissions(results: Result<unknown> | Result<unknown>[]) {
  const refused = [results].flat().find(({ error }) => error?.status_code === 403);
  if (refused?.error) alert(refused.error.message);
}
