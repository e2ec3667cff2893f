import { StyleSheet, type StyleProp, type TextStyle, type ViewStyle } from "react-native";

import { formatTime } from "@/common/dates";
import { Colors } from "@/constants/theme";
import { Text } from "@/platform/text";
import type { Ms } from "@/records/common";
import { useGuardedPress } from "@/ui/kit/buttons/useGuardedPress";
import type { DateMode } from "@/ui/kit/forms/dateChoice";
import { SettingItem } from "@/ui/kit/forms/SettingItem";
import { showDatePicker } from "@/ui/kit/forms/showDatePicker";
import { ItemType } from "@/ui/kit/rows/SettingListItem";

interface Props {
  label: string;
  itemValue?: Ms;
  onDateChange: (date: Date) => void;
  dateMode?: DateMode;
  dateFormat?: string;
  minDate?: Date;
  maxDate?: Date;
  /** Whether the date is read-only. */
  disabled?: boolean;
  valueLayout?: "left" | "center" | "right";
  labelStyle?: StyleProp<TextStyle>;
  extraItemContentStyle?: StyleProp<ViewStyle>;
}

const EARLIEST = new Date(2012, 0, 1, 9);

/** A row of a detail page that opens the date picker when pressed. */
export function DatePickerItem({
  label,
  itemValue,
  onDateChange,
  dateMode = "datetime",
  dateFormat = dateMode === "month" ? "YYYY-MM" : "YYYY-MM-DD HH:mm",
  minDate = EARLIEST,
  maxDate,
  disabled = false,
  valueLayout,
  labelStyle,
  extraItemContentStyle,
}: Props) {
  const pick = useGuardedPress(() =>
    showDatePicker({
      mode: dateMode,
      defaultValue: itemValue ? new Date(itemValue) : undefined,
      minDate,
      maxDate,
      onConfirmPress: onDateChange,
    }),
  );
  return (
    <SettingItem
      label={label}
      itemType={ItemType.Element}
      itemValue={itemValue ? <Text style={styles.time}>{formatTime(itemValue, dateFormat)}</Text> : null}
      itemAction={disabled ? undefined : pick}
      valueLayout={valueLayout}
      labelStyle={labelStyle}
      itemContentStyle={extraItemContentStyle}
    />
  );
}

const styles = StyleSheet.create({ time: { fontSize: 17, color: Colors.hint } });
