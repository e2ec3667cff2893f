import { StyleSheet, View, type StyleProp, type ViewStyle } from "react-native";

import { Colors } from "@/constants/theme";
import { Text } from "@/platform/text";

interface Props {
  entries: readonly { color: string; text: string }[];
  style?: StyleProp<ViewStyle>;
}

/** A right-aligned legend that explains the colors of a chart. */
export const ChartLegend = ({ entries, style }: Props) => (
  <View style={[styles.legend, style]}>
    {entries.map(({ color, text }) => (
      <View key={text} style={styles.entry}>
        <View style={[styles.square, { backgroundColor: color }]} />
        <Text style={styles.text}>{text}</Text>
      </View>
    ))}
  </View>
);

const styles = StyleSheet.create({
  legend: { flexDirection: "row", justifyContent: "flex-end", gap: 12 },
  entry: { flexDirection: "row", alignItems: "center" },
  square: { width: 8, height: 8, borderRadius: 2, marginRight: 8 },
  text: { fontSize: 13, color: Colors.textWeak },
});
