import type { ReactNode } from "react";
import { StyleSheet, View } from "react-native";

import { Type } from "@/constants/theme";
import { Text } from "@/platform/text";

/** A read-only row with little spacing. The labels are short, and the values are aligned in a column. */
export function ReadOnlyRow({ label, children }: { label: string; children: ReactNode }) {
  return (
    <View style={styles.row}>
      <Text style={styles.label}>{label}</Text>
      {typeof children === "string" ? <Text style={Type.note}>{children}</Text> : children}
    </View>
  );
}

const styles = StyleSheet.create({
  row: { minHeight: 32, paddingRight: 14, flexDirection: "row", alignItems: "center", gap: 8 },
  label: { ...Type.note, width: 64 },
});
