import { Children, memo, type ReactElement } from "react";

import type { MessageDescriptor } from "@/i18n/formatter";
import { useIntl } from "@/i18n/IntlProvider";
import { Text, type TextProps } from "@/platform/text";

interface Props extends Omit<TextProps, "id" | "children">, MessageDescriptor {
  /** The values by placeholder: plain values, or elements that are rendered in place of the placeholder. */
  values?: Record<string, string | number | ReactElement>;
}

export const FormattedText = memo(function FormattedText({ id, defaultMessage, values, ...text }: Props) {
  const parts = useIntl().formatParts<ReactElement>({ id, defaultMessage }, values);
  return <Text {...text}>{Array.isArray(parts) ? Children.toArray(parts) : parts}</Text>;
});
