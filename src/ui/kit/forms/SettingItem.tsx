import type { ReactNode } from "react";
import {
  StyleSheet,
  TouchableOpacity,
  View,
  type StyleProp,
  type TextStyle,
  type ViewStyle,
} from "react-native";

import { Colors, ElementColors, Type } from "@/constants/theme";
import { Text } from "@/platform/text";
import { IconFont } from "@/ui/kit/icons/IconFont";
import { ItemValue, layouts, type ItemContent } from "@/ui/kit/rows/SettingListItem";

type Props = ItemContent & {
  label: string;
  labelDecoration?: ReactNode;
  afterLabelElement?: ReactNode;
  /** The alignment of the value in the space beside the label. */
  valueLayout?: keyof typeof layouts;
  /** Called when the row is pressed. When omitted, the row has no chevron. */
  itemAction?: () => void;
  /** Called instead of `itemAction` when the chevron itself is pressed. */
  iconAction?: () => void;
  /** Hides the chevron and the press feedback, but a press still calls `itemAction`. Omit that for a read-only row. */
  disabled?: boolean;
  itemContentStyle?: StyleProp<ViewStyle>;
  labelStyle?: StyleProp<TextStyle>;
};

/** A one-line row of a detail page. Controls can take the place of its value. */
export function SettingItem(props: Props) {
  const { label, valueLayout = "right", itemAction, iconAction, disabled = false } = props;
  const chevron = <IconFont name="choice" size={20} color={Colors.icon} />;
  const row = (
    <View style={[styles.row, itemAction && styles.withChevron, props.itemContentStyle]}>
      {props.labelDecoration}
      <Text numberOfLines={1} style={[styles.label, props.labelStyle]}>
        {label}
      </Text>
      {props.afterLabelElement}
      <View style={[styles.value, { justifyContent: layouts[valueLayout] }]}>
        <ItemValue
          textConStyle={{ alignItems: layouts[valueLayout] }}
          textItemStyle={styles.text}
          {...props}
        />
      </View>
      {itemAction && !disabled && (
        <View style={styles.chevron}>
          {iconAction ? (
            <TouchableOpacity accessibilityLabel={label} hitSlop={12} onPress={iconAction}>
              {chevron}
            </TouchableOpacity>
          ) : (
            chevron
          )}
        </View>
      )}
    </View>
  );
  if (!itemAction) return row;
  return (
    <TouchableOpacity
      accessibilityRole={iconAction ? undefined : "button"}
      activeOpacity={iconAction || disabled ? 1 : 0.2}
      onPress={itemAction}
    >
      {row}
    </TouchableOpacity>
  );
}

const styles = StyleSheet.create({
  row: {
    height: 52,
    paddingRight: 14,
    flexDirection: "row",
    alignItems: "center",
    borderBottomWidth: StyleSheet.hairlineWidth,
    borderBottomColor: ElementColors.rowLine,
  },
  withChevron: { paddingRight: 30 },
  label: { ...Type.row, flexShrink: 1 },
  value: { flex: 1, minWidth: "40%", marginLeft: 12, flexDirection: "row", alignItems: "center" },
  text: { fontSize: 17 },
  chevron: { position: "absolute", right: 6 },
});
