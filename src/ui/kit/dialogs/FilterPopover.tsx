import { useRef, type ReactNode } from "react";
import {
  Pressable,
  type StyleProp,
  StyleSheet,
  type TextStyle,
  type ViewInstance,
  type ViewStyle,
} from "react-native";

import { Colors, Type } from "@/constants/theme";
import { Text } from "@/platform/text";
import { useGuardedPress } from "@/ui/kit/buttons/useGuardedPress";
import { RadioIcon } from "@/ui/kit/rows/RadioIcon";

import { askInPopover } from "./askInPopover";

export interface FilterOption<Value extends string = string> {
  value: Value;
  title: string;
}

interface Props<Value extends string> {
  filterOptions: readonly FilterOption<Value>[];
  filterValue: Value;
  handleFilter: (value: Value) => void;
  icon?: ReactNode;
  iconShowAtRight?: boolean;
  /** The maximum number of characters that the button shows of the current option's title. */
  maxlength?: number;
  triggerStyle?: StyleProp<ViewStyle>;
  triggerTitleStyle?: StyleProp<TextStyle>;
}

/** A small button that shows the current option. A press opens a popover with all options. */
export function FilterPopover<Value extends string>({
  filterOptions,
  filterValue,
  handleFilter,
  icon,
  iconShowAtRight = false,
  maxlength,
  triggerStyle,
  triggerTitleStyle,
}: Props<Value>) {
  const trigger = useRef<ViewInstance>(null);
  const open = useGuardedPress(async () => {
    const chosen = await askInPopover<Value>(
      trigger.current,
      (choose) =>
        filterOptions.map(({ value, title }) => (
          <Pressable
            key={value}
            accessibilityRole="radio"
            aria-checked={value === filterValue}
            style={({ pressed }) => [styles.option, pressed && styles.pressed]}
            onPress={() => choose(value)}
          >
            <Text numberOfLines={1} style={styles.optionTitle}>
              {title}
            </Text>
            <RadioIcon selected={value === filterValue} />
          </Pressable>
        )),
      { style: styles.options },
    );
    if (chosen !== undefined) handleFilter(chosen);
  });

  const title = filterOptions.find(({ value }) => value === filterValue)?.title ?? "";
  const isCut = maxlength !== undefined && title.length > maxlength;
  return (
    <Pressable
      ref={trigger}
      accessibilityRole="button"
      aria-haspopup="menu"
      hitSlop={8}
      onPress={open}
      style={[styles.trigger, triggerStyle]}
    >
      {!iconShowAtRight && icon}
      <Text numberOfLines={1} style={[styles.title, triggerTitleStyle]}>
        {isCut ? `${title.slice(0, maxlength)}...` : title}
      </Text>
      {iconShowAtRight && icon}
    </Pressable>
  );
}

const styles = StyleSheet.create({
  trigger: {
    flexDirection: "row",
    alignItems: "center",
    gap: 4,
    paddingHorizontal: 8,
    paddingVertical: 4,
    borderRadius: 12,
    backgroundColor: Colors.panel,
  },
  title: { ...Type.note, flexShrink: 1 },
  options: { width: 200, paddingVertical: 4 },
  option: { minHeight: 44, paddingHorizontal: 16, flexDirection: "row", alignItems: "center", gap: 12 },
  pressed: { backgroundColor: Colors.pressed },
  optionTitle: { ...Type.body, flex: 1 },
});
