import type { ReactNode } from "react";
import { StyleSheet, View, type StyleProp, type TextStyle } from "react-native";

import { Colors } from "@/constants/theme";
import { Text } from "@/platform/text";
import { IconFont } from "@/ui/kit/icons/IconFont";

export const PLACEHOLDER_COLOR = Colors.inactive;

/** The content of a field that opens a choice when pressed: the chosen value, and an icon at the right end. */
export function FieldChoice({ icon = <Chevron />, children }: { icon?: ReactNode; children: ReactNode }) {
  return (
    <View style={styles.row}>
      {children}
      {icon}
    </View>
  );
}

export const Chevron = () => <IconFont name="choice" size={17} color={Colors.icon} style={styles.chevron} />;

interface TextProps {
  text?: string | null;
  placeholder?: string;
  style?: StyleProp<TextStyle>;
}

/** The chosen value in one line, or the placeholder. */
export function FieldText({ text, placeholder, style }: TextProps) {
  return (
    <Text numberOfLines={1} style={[styles.text, !text && styles.placeholder, style]}>
      {text || placeholder}
    </Text>
  );
}

const styles = StyleSheet.create({
  row: { minHeight: 24, marginBottom: 8, flexDirection: "row", alignItems: "center", gap: 4 },
  text: { flex: 1, fontSize: 16, lineHeight: 24, color: Colors.text },
  placeholder: { color: PLACEHOLDER_COLOR },
  // Compensates for the space around the glyph, so that the arrow ends where the underline does.
  chevron: { marginRight: -5 },
});
