import { StyleSheet, View } from "react-native";

import { Colors, ElementColors, Type } from "@/constants/theme";
import { Text } from "@/platform/text";

/** The length of a text that always fits beside a label. */
const SHORT = 10;
export const isLongText = (text: string) => text.length > SHORT || text.includes("\n");

/** Replaces a row that truncates its text, for users who cannot open the editor to read the whole text. */
export const FullTextRow = ({ label, text }: { label: string; text: string }) => (
  <View style={styles.row}>
    <Text style={Type.row}>{label}</Text>
    <Text selectable style={styles.text}>
      {text}
    </Text>
  </View>
);

const styles = StyleSheet.create({
  row: {
    paddingVertical: 12,
    paddingRight: 14,
    gap: 6,
    borderBottomWidth: StyleSheet.hairlineWidth,
    borderBottomColor: ElementColors.rowLine,
  },
  text: { ...Type.body, lineHeight: 22, color: Colors.textWeak },
});
