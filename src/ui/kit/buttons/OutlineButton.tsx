import type { ReactNode } from "react";
import { Pressable, StyleSheet, type StyleProp, type ViewStyle } from "react-native";

import { changeOpacity } from "@/common/colors";
import { Colors } from "@/constants/theme";
import { Text } from "@/platform/text";
import { IconFont, type GlyphName } from "@/ui/kit/icons/IconFont";
import { Loading } from "@/ui/kit/pages/Loading";

import { useGuardedPress } from "./useGuardedPress";

interface Props {
  text: string;
  onPress: () => void;
  /** The color of the text and the border. */
  color?: string;
  icon?: GlyphName;
  /** Whether the button is only as high as a line of text, to fit beside other content. */
  small?: boolean;
  /** Shows a spinner instead of the text and ignores presses. */
  processing?: boolean;
  style?: StyleProp<ViewStyle>;
  /** Shown after the text. */
  children?: ReactNode;
}

export function OutlineButton({
  text,
  onPress,
  color = Colors.primary,
  icon,
  small = false,
  processing = false,
  style,
  children,
}: Props) {
  const press = useGuardedPress(onPress);
  return (
    <Pressable
      accessibilityRole="button"
      accessibilityLabel={text}
      aria-busy={processing}
      disabled={processing}
      onPress={press}
      hitSlop={small ? 8 : undefined}
      style={({ pressed }) => [
        styles.button,
        small && styles.small,
        { borderColor: color },
        pressed && { backgroundColor: changeOpacity(color, 0.08) },
        style,
      ]}
    >
      {icon && <IconFont name={icon} size={small ? 12 : 16} color={color} />}
      {processing ? (
        <Loading size="small" color={color} />
      ) : (
        <Text style={[styles.text, small && styles.smallText, { color }]}>{text}</Text>
      )}
      {children}
    </Pressable>
  );
}

const styles = StyleSheet.create({
  button: {
    height: 47,
    paddingHorizontal: 16,
    borderWidth: 1,
    borderRadius: 8,
    flexDirection: "row",
    alignItems: "center",
    justifyContent: "center",
    gap: 4,
  },
  small: { height: 28, paddingHorizontal: 10, borderRadius: 14 },
  text: { fontSize: 17 },
  smallText: { fontSize: 13 },
});
