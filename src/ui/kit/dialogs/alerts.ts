import type { Result } from "@/common/result";
import type { Formatter, MessageDescriptor, MessageValues } from "@/i18n/formatter";
import { alert, type AlertButton } from "@/navigation/alert";

/** The one alert for failures that the service names; a failure without an id shows nothing. */
export function alertError(serverErrorId: string | undefined) {
  if (serverErrorId) alert("不可预见错误", "", [{ text: "确定" }]);
}

/** Something to know, and nothing to choose. */
export const alertPrompt = (title: string, message?: string) => alert(title, message, [{ text: "我知道了" }]);

/**
 * What the error says, or the given text when it says nothing of use.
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
 * Tells the first of these answers that the user had no right to.
 *
 * @public
 */
export function alertErrorIfInvalidPermissions(results: Result<unknown> | Result<unknown>[]) {
  const refused = [results].flat().find(({ error }) => error?.status_code === 403);
  if (refused?.error) alert(refused.error.message);
}
