import type { ReactNode } from "react";
import { Pressable, StyleSheet, type StyleProp, type ViewStyle } from "react-native";

import { Colors } from "@/constants/theme";

import { useGuardedPress } from "./useGuardedPress";

export interface CircleButtonProps {
  onPress: () => void;
  diameter?: number;
  color?: string;
  pressColor?: string;
  extraStyles?: StyleProp<ViewStyle>;
  disabled?: boolean;
  accessibilityLabel?: string;
}

/** The base of all round buttons; what it shows are its children. */
export function CircleButton({
  onPress,
  diameter = 32,
  color = Colors.onFill,
  pressColor = "#E5EAF2",
  extraStyles,
  disabled = false,
  accessibilityLabel,
  children,
}: CircleButtonProps & { children?: ReactNode }) {
  return (
    <Pressable
      accessibilityRole="button"
      accessibilityLabel={accessibilityLabel}
      disabled={disabled}
      onPress={useGuardedPress(onPress)}
      hitSlop={Math.max(0, (44 - diameter) / 2)}
      style={({ pressed }) => [
        styles.disc,
        {
          width: diameter,
          height: diameter,
          borderRadius: diameter / 2,
          backgroundColor: pressed ? pressColor : color,
        },
        extraStyles,
      ]}
    >
      {children}
    </Pressable>
  );
}

const styles = StyleSheet.create({
  disc: { flexDirection: "row", alignItems: "center", justifyContent: "center" },
});
