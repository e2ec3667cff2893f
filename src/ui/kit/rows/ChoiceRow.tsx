import type { ReactNode } from "react";
import { Pressable, StyleSheet, View } from "react-native";

import { Colors, Type } from "@/constants/theme";
import { Text } from "@/platform/text";

interface Props {
  text: string;
  isCurrent: boolean;
  onPress: () => void;
  /** Shown before the text. */
  icon?: ReactNode;
  /** Shown at the right end. */
  mark?: ReactNode;
  /** The maximum number of lines of the text. */
  lines?: number;
  disabled?: boolean;
}

/** An option in a short list of choices. */
export function ChoiceRow({ text, isCurrent, onPress, icon, mark, lines = 2, disabled }: Props) {
  return (
    <Pressable
      accessibilityRole="radio"
      aria-checked={isCurrent}
      disabled={disabled}
      onPress={onPress}
      style={({ pressed }) => [styles.row, pressed && styles.pressed]}
    >
      {icon}
      <Text numberOfLines={lines} style={styles.text}>
        {text}
      </Text>
      <View>{mark}</View>
    </Pressable>
  );
}

const styles = StyleSheet.create({
  row: {
    height: 57,
    paddingHorizontal: 16,
    flexDirection: "row",
    alignItems: "center",
    gap: 8,
    borderBottomWidth: StyleSheet.hairlineWidth,
    borderBottomColor: Colors.line,
  },
  pressed: { backgroundColor: Colors.pressed },
  text: { ...Type.row, flex: 1 },
});
