import { StyleSheet, View } from "react-native";

import { Colors, Marks, Type } from "@/constants/theme";
import { Text } from "@/platform/text";

/** What surely fits beside a label. */
const SHORT = 10;
export const isLongText = (text: string) => text.length > SHORT || text.includes("\n");

/** In place of a row that cuts its text, for those who cannot open its editor: there is no other place to read it. */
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
    borderBottomColor: Marks.rowLine,
  },
  text: { ...Type.body, lineHeight: 22, color: Colors.textWeak },
});
