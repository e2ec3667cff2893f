import { Pressable, StyleSheet, View } from "react-native";
import { useSafeAreaInsets } from "react-native-safe-area-context";

import { TopBar as Metrics } from "@/constants/general";
import { Colors } from "@/constants/theme";
import { Text } from "@/platform/text";

import { back } from "./nav";

/** The bar of pushed screens that have none of their own. */
export function TopBar({ title }: { title?: string }) {
  const { top } = useSafeAreaInsets();
  return (
    <View style={[styles.bar, { marginTop: top }]}>
      <Pressable accessibilityRole="button" style={styles.back} hitSlop={8} onPress={back}>
        <View style={styles.chevron} />
        <Text style={styles.text}>返回</Text>
      </Pressable>
      <Text style={[styles.text, styles.title]} numberOfLines={1}>
        {title}
      </Text>
      <View style={styles.spacer} />
    </View>
  );
}

const styles = StyleSheet.create({
  bar: {
    height: 44,
    flexDirection: "row",
    alignItems: "center",
    paddingHorizontal: Metrics.PaddingHorizontal,
    backgroundColor: Colors.surface,
  },
  back: { width: 72, flexDirection: "row", alignItems: "center" },
  spacer: { width: 72 },
  chevron: {
    width: 10,
    height: 10,
    marginLeft: 3,
    marginRight: 4,
    borderLeftWidth: 2,
    borderBottomWidth: 2,
    borderColor: Colors.text,
    transform: [{ rotate: "45deg" }],
  },
  text: { fontSize: 16, color: Colors.text },
  title: { flex: 1, textAlign: "center", fontSize: 18, fontWeight: "bold" },
});
