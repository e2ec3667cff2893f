import { StyleSheet, type StyleProp, type TextStyle } from "react-native";

import { Colors } from "@/constants/theme";
import { Text } from "@/platform/text";

interface Props {
  count: number;
  /** Of the code beside them, so that the lines meet. */
  textStyle: StyleProp<TextStyle>;
}

/** The column before lines of code. */
export const LineNumbers = ({ count, textStyle }: Props) => (
  <Text aria-hidden selectable={false} style={[textStyle, styles.numbers]}>
    {Array.from({ length: count }, (_, at) => at + 1).join("\n")}
  </Text>
);

const styles = StyleSheet.create({
  numbers: { padding: 6, textAlign: "right", color: Colors.textWeak, backgroundColor: Colors.panel },
});
