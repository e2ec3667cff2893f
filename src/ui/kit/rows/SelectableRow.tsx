import type { ReactNode } from "react";
import { Pressable, StyleSheet, View, type StyleProp, type ViewStyle } from "react-native";

import { Colors } from "@/constants/theme";
import { IconFont } from "@/ui/kit/icons/IconFont";

import { RowPressable } from "./SwipeableRow";

interface Props {
  /** Shown at the start of the row. */
  avatar?: ReactNode;
  description?: ReactNode;
  /** Shown at the end of the row. When omitted, `operation` is shown instead, or else the chevron. */
  sternIcon?: ReactNode;
  operation?: ReactNode;
  renderDefaultIcon?: boolean;
  /** A separate button at the end of the row. */
  beside?: ReactNode;
  holdLineAction?: () => void;
  onPressIn?: () => void;
  /** Whether to show the selection circle. */
  canSelect?: boolean;
  isSelected?: boolean;
  selectAction?: () => void;
  disabled?: boolean;
  drawBottomBorder?: boolean;
  height?: number;
  background?: string;
  containerStyle?: StyleProp<ViewStyle>;
  itemContentStyle?: StyleProp<ViewStyle>;
  avatarBlockStyle?: StyleProp<ViewStyle>;
  extraDescriptionBlockStyle?: StyleProp<ViewStyle>;
}

/** A row in a list of people or departments. */
export function SelectableRow({
  avatar,
  description,
  sternIcon,
  operation,
  renderDefaultIcon = false,
  beside,
  holdLineAction,
  onPressIn,
  canSelect = false,
  isSelected = false,
  selectAction,
  disabled = false,
  drawBottomBorder = true,
  height = 71,
  background,
  containerStyle,
  itemContentStyle,
  avatarBlockStyle,
  extraDescriptionBlockStyle,
}: Props) {
  const chevron = renderDefaultIcon && <IconFont name="choice" size={17} color={Colors.inactive} />;
  // If a press on the whole row toggles the selection, the row is the checkbox instead of the circle.
  const isBox = canSelect && !!selectAction && selectAction === holdLineAction;
  const row = (
    <RowPressable
      accessibilityRole={isBox ? "checkbox" : holdLineAction && "button"}
      aria-checked={isBox ? isSelected : undefined}
      disabled={disabled || !(holdLineAction || onPressIn)}
      onPressIn={onPressIn}
      // In browsers, a short press, such as a tap on a touchpad, calls `onPressIn` only if there is an `onPress`.
      onPress={holdLineAction ?? onPressIn}
      style={({ pressed }) => [
        { backgroundColor: background },
        pressed && holdLineAction && styles.pressed,
        containerStyle,
        !!beside && styles.fill,
      ]}
    >
      <View style={[styles.content, itemContentStyle]}>
        {canSelect && (
          <Circle selected={isSelected} disabled={disabled} onPress={isBox ? undefined : selectAction} />
        )}
        {avatar && <View style={[styles.avatar, avatarBlockStyle]}>{avatar}</View>}
        <View
          style={[
            styles.description,
            { height },
            drawBottomBorder && styles.border,
            extraDescriptionBlockStyle,
          ]}
        >
          <View style={styles.text}>{description}</View>
          {sternIcon || operation || chevron}
        </View>
      </View>
    </RowPressable>
  );
  if (!beside) return row;
  return (
    <View style={[styles.line, { backgroundColor: background }]}>
      {row}
      <View style={[styles.beside, { height }, drawBottomBorder && styles.border]}>{beside}</View>
    </View>
  );
}

function Circle({
  selected,
  disabled,
  onPress,
}: {
  selected: boolean;
  disabled: boolean;
  onPress?: () => void;
}) {
  const [name, color] = selected
    ? (["radiobox1", disabled ? "#E0E0E0" : Colors.primary] as const)
    : disabled
      ? (["radiobox2", "#E0E0E0"] as const)
      : (["radiobox0", Colors.inactive] as const);
  const glyph = <IconFont name={name} size={22} color={color} />;
  if (!onPress) return <View style={styles.circle}>{glyph}</View>;
  return (
    <Pressable
      accessibilityRole="checkbox"
      aria-checked={selected}
      disabled={disabled}
      onPress={onPress}
      hitSlop={12}
      style={styles.circle}
    >
      {glyph}
    </Pressable>
  );
}

const styles = StyleSheet.create({
  pressed: { backgroundColor: Colors.pressed },
  line: { flexDirection: "row" },
  fill: { flex: 1 },
  beside: { paddingRight: 12, justifyContent: "center" },
  content: { minHeight: 35, flexDirection: "row", alignItems: "center" },
  circle: { marginRight: 12 },
  avatar: { width: 48, marginRight: 9, alignItems: "center" },
  description: {
    flex: 1,
    paddingRight: 12,
    flexDirection: "row",
    alignItems: "center",
    justifyContent: "space-between",
  },
  border: { borderBottomWidth: StyleSheet.hairlineWidth, borderBottomColor: Colors.line },
  text: { flex: 1, flexDirection: "row", alignItems: "center" },
});
