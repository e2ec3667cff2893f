import type { ReactNode } from "react";
import { StyleSheet, type StyleProp, type TextStyle } from "react-native";

import { Type } from "@/constants/theme";
import { Text } from "@/platform/text";

/** The one-line title in the middle of a top bar. */
export function BarTitle({ children, style }: { children?: ReactNode; style?: StyleProp<TextStyle> }) {
  return (
    <Text
      accessibilityRole={children ? "header" : undefined}
      numberOfLines={1}
      ellipsizeMode="tail"
      style={[styles.title, style]}
    >
      {children}
    </Text>
  );
}

const styles = StyleSheet.create({
  title: { ...Type.title, flexShrink: 1 },
});
