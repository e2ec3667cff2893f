import type { ReactNode } from "react";
import { Pressable, StyleSheet, View, type StyleProp, type ViewStyle } from "react-native";

import { Colors } from "@/constants/theme";
import { IconFont } from "@/ui/kit/icons/IconFont";

interface Props {
  /** The leading picture. */
  avatar?: ReactNode;
  description?: ReactNode;
  /** The trailing element; `operation` shows without it, the chevron without either. */
  sternIcon?: ReactNode;
  operation?: ReactNode;
  renderDefaultIcon?: boolean;
  holdLineAction?: () => void;
  onPressIn?: () => void;
  /** Draws the selection circle. */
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

/** The row of people and department lists. */
export function SelectableRow({
  avatar,
  description,
  sternIcon,
  operation,
  renderDefaultIcon = false,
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
  return (
    <Pressable
      accessibilityRole={holdLineAction && "button"}
      disabled={disabled || !(holdLineAction || onPressIn)}
      onPressIn={onPressIn}
      onPress={holdLineAction}
      style={({ pressed }) => [
        { backgroundColor: background },
        pressed && holdLineAction && styles.pressed,
        containerStyle,
      ]}
    >
      <View style={[styles.content, itemContentStyle]}>
        {canSelect && <Circle selected={isSelected} disabled={disabled} onPress={selectAction} />}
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
    </Pressable>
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
  return (
    <Pressable
      accessibilityRole="checkbox"
      aria-checked={selected}
      disabled={disabled}
      onPress={onPress}
      hitSlop={12}
      style={styles.circle}
    >
      <IconFont name={name} size={22} color={color} />
    </Pressable>
  );
}

const styles = StyleSheet.create({
  pressed: { backgroundColor: Colors.pressed },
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
