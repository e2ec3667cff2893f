import type { ReactNode } from "react";
import { Platform, Pressable, StyleSheet, View, type StyleProp, type ViewStyle } from "react-native";

import { Colors } from "@/constants/theme";

import { useGuardedPress } from "./useGuardedPress";

export interface CircleButtonProps {
  onPress: () => void;
  diameter?: number;
  color?: string;
  pressColor?: string;
  extraStyles?: StyleProp<ViewStyle>;
  disabled?: boolean;
  /** How long further presses are ignored after a press, in ms. */
  pause?: number;
  accessibilityLabel?: string;
}

/** The base of all round buttons. The children are its content. */
export function CircleButton({
  onPress,
  diameter = 32,
  color = Colors.onFill,
  pressColor = "#E5EAF2",
  extraStyles,
  disabled = false,
  pause,
  accessibilityLabel,
  children,
}: CircleButtonProps & { children?: ReactNode }) {
  const slop = Math.max(0, (MIN_TOUCH_SIZE - diameter) / 2);
  return (
    <Pressable
      accessibilityRole="button"
      accessibilityLabel={accessibilityLabel}
      disabled={disabled}
      onPress={useGuardedPress(onPress, pause)}
      hitSlop={slop}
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
      {/* `hitSlop` has no effect in browsers, so this view enlarges the touch area. */}
      {Platform.OS === "web" && slop > 0 && <View style={[styles.slop, { inset: -slop }]} />}
      {children}
    </Pressable>
  );
}

/** The smallest touch target that is easy to hit with a thumb. */
const MIN_TOUCH_SIZE = 44;

const styles = StyleSheet.create({
  slop: { position: "absolute" },
  disc: { flexDirection: "row", alignItems: "center", justifyContent: "center" },
});
