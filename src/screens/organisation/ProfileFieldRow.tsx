import type { ReactNode } from "react";
import { Pressable, StyleSheet, View, type StyleProp, type TextStyle, type ViewStyle } from "react-native";

import { Colors, Type } from "@/constants/theme";
import { Text } from "@/platform/text";
import { Chevron } from "@/ui/kit/forms/FieldChoice";

interface Props {
  fieldName?: string;
  contentText?: string | null;
  /** Content directly after the text, and below it. */
  contentAfter?: ReactNode;
  contentBottom?: ReactNode;
  contentStyle?: StyleProp<TextStyle>;
  contentClickAction?: () => void;
  /** Called when the whole row is pressed. The row then has a chevron. */
  clickAction?: () => void;
  /** Set to false to show the row even without a text. */
  emptyFiltered?: boolean;
  extraContainerStyle?: StyleProp<ViewStyle>;
}

/** A field of a profile, with its value below its name. */
export function ProfileFieldRow({
  fieldName,
  contentText,
  contentAfter,
  contentBottom,
  contentStyle,
  contentClickAction,
  clickAction,
  emptyFiltered = true,
  extraContainerStyle,
}: Props) {
  if (emptyFiltered && !contentText) return null;
  return (
    <View style={extraContainerStyle}>
      {!!fieldName && <Text style={styles.label}>{fieldName}</Text>}
      <MaybePressable style={styles.row} onPress={clickAction}>
        <MaybePressable style={styles.content} onPress={contentClickAction}>
          <View style={styles.line}>
            {/* Not truncated, because there is no other place to read a long address. */}
            <Text style={[styles.text, contentStyle]}>{contentText}</Text>
            {contentAfter}
          </View>
          {contentBottom}
        </MaybePressable>
        {clickAction && <Chevron />}
      </MaybePressable>
    </View>
  );
}

interface MaybePressableProps {
  style: ViewStyle;
  onPress?: () => void;
  children: ReactNode;
}

const MaybePressable = ({ style, onPress, children }: MaybePressableProps) =>
  onPress ? (
    <Pressable
      accessibilityRole="button"
      onPress={onPress}
      style={({ pressed }) => [style, pressed && styles.pressed]}
    >
      {children}
    </Pressable>
  ) : (
    <View style={style}>{children}</View>
  );

const styles = StyleSheet.create({
  label: { ...Type.small, marginBottom: 4 },
  row: { minHeight: 24, flexDirection: "row", alignItems: "center" },
  pressed: { opacity: 0.5 },
  content: { flex: 1 },
  line: { flexDirection: "row", alignItems: "center", gap: 4 },
  text: { ...Type.body, flexShrink: 1, lineHeight: 22, color: Colors.text },
});
