import type { MessageId, MessageValues } from "@/i18n/formatter";
import { useIntl } from "@/i18n/IntlProvider";

/** Returns a function that formats the text of a message id. */
export function useText() {
  const { formatMessage } = useIntl();
  return (id: MessageId, values?: MessageValues) => formatMessage({ id }, values);
}
