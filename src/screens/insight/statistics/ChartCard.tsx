import type { ReactNode } from "react";
import { StyleSheet, View } from "react-native";

import { Colors, Type } from "@/constants/theme";
import { Text } from "@/platform/text";

interface Props {
  title: string;
  /** Shown at the right of the title. */
  extraContent?: ReactNode;
  children: ReactNode;
}

export const ChartCard = ({ title, extraContent, children }: Props) => (
  <View style={styles.card}>
    <View style={styles.head}>
      <View style={styles.bar} />
      <Text accessibilityRole="header" numberOfLines={1} ellipsizeMode="middle" style={styles.title}>
        {title}
      </Text>
      {extraContent}
    </View>
    {children}
  </View>
);

const styles = StyleSheet.create({
  card: { padding: 16, borderRadius: 8, backgroundColor: Colors.surface },
  head: { minHeight: 28, marginBottom: 8, flexDirection: "row", alignItems: "center" },
  bar: { width: 4, height: 14, marginRight: 8, borderRadius: 2, backgroundColor: Colors.primary },
  title: { ...Type.body, flex: 1, fontWeight: "bold", marginRight: 8 },
});
