import type { ReactNode } from "react";
import { StyleSheet, View, type StyleProp, type TextStyle } from "react-native";

import { IconFont } from "@/ui/kit/icons/IconFont";

interface Props {
  /** Whether this part continues a quote. Only the first part of a quote has a quotation mark. */
  continue?: boolean;
  iconStyle: StyleProp<TextStyle>;
  children: ReactNode;
}

export const MessageBlockQuote = ({ continue: isContinuation, iconStyle, children }: Props) => (
  <View style={styles.quote}>
    <View style={styles.sign}>
      {!isContinuation && <IconFont name="quote-left" size={14} style={iconStyle} />}
    </View>
    <View style={styles.content}>{children}</View>
  </View>
);

const styles = StyleSheet.create({
  quote: { flexDirection: "row" },
  sign: { width: 23, paddingTop: 4 },
  content: { flex: 1 },
});
