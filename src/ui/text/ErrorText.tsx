import { StyleSheet, type StyleProp, type TextStyle } from "react-native";

import type { RequestError } from "@/common/result";
import { Colors } from "@/constants/theme";
import type { MessageDescriptor } from "@/i18n/formatter";
import { Text } from "@/platform/text";

import { FormattedText } from "./FormattedText";

interface Props {
  error?: string | Partial<Pick<RequestError, "message" | "intl">> | null;
  textStyle?: StyleProp<TextStyle>;
}

/** An error message above or below a form. */
export function ErrorText({ error, textStyle }: Props) {
  if (!error) return null;
  const style = [styles.label, textStyle];
  if (typeof error === "object" && error.intl)
    return <FormattedText {...(error.intl as MessageDescriptor)} style={style} />;
  const message = typeof error === "string" ? error : error.message;
  return message ? <Text style={style}>{message}</Text> : null;
}

const styles = StyleSheet.create({
  label: { marginVertical: 15, fontSize: 12, textAlign: "left", color: Colors.danger },
});
