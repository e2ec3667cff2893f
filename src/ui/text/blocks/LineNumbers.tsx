import { StyleSheet, type StyleProp, type TextStyle } from "react-native";

import { Colors } from "@/constants/theme";
import { Text } from "@/platform/text";

interface Props {
  count: number;
  /** The text style of the code next to the numbers, so that the lines are aligned. */
  textStyle: StyleProp<TextStyle>;
}

/** The column of numbers next to lines of code. */
export const LineNumbers = ({ count, textStyle }: Props) => (
  <Text aria-hidden selectable={false} style={[textStyle, styles.numbers]}>
    {Array.from({ length: count }, (_, at) => at + 1).join("\n")}
  </Text>
);

const styles = StyleSheet.create({
  numbers: { padding: 6, textAlign: "right", color: Colors.textWeak, backgroundColor: Colors.panel },
});
