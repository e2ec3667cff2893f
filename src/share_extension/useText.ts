import type { MessageValues } from "@/i18n/formatter";
import { useIntl } from "@/i18n/IntlProvider";
import { english } from "@/i18n/translations";

/** Texts by their message id. Some languages lack a few of them, which are English then. */
export function useText() {
  const { formatMessage } = useIntl();
  return (id: string, values?: MessageValues) => formatMessage({ id, defaultMessage: english[id] }, values);
}
