import type { ReactNode } from "react";
import { Platform, StyleSheet, View } from "react-native";

import { Colors, Type } from "@/constants/theme";
import { Text } from "@/platform/text";
import { toNumber } from "@/ui/kit/forms/numberBox";
import { NumberInput } from "@/ui/kit/forms/NumberInput";
import { SettingItem } from "@/ui/kit/forms/SettingItem";
import { SlotOptionSetting } from "@/ui/kit/forms/SlotOptionSetting";
import { ItemType } from "@/ui/kit/rows/SettingListItem";

import type { TaskFieldProps } from "./TaskField";
import { useFieldValue } from "./taskValues";
import { useFieldProps } from "./useFieldProps";

interface Props extends TaskFieldProps {
  /** The unit next to the number. Defaults to the unit of the field. */
  unit?: ReactNode;
}

export function NumberFieldEditor({ field, values, vertical, disabled, unit }: Props) {
  const value = useFieldValue(values, field) as number | null | undefined;
  const { limits, formProps } = useFieldProps(values, field, "填写");
  const isReadOnly = disabled && !vertical;

  /** Used in forms, where a press on "保存" does not blur the input, so the number must be known before. */
  const edit = (text: string) => {
    const number = toNumber(text);
    if (number !== value) void values.change(field, number);
  };
  const commit = (hasNumber: boolean, number: number) => {
    if (hasNumber) return values.change(field, number);
    if (limits.required) return false;
    if (value != null) return values.change(field, undefined);
  };

  const input = (
    <NumberInput
      aria-label={field.name}
      value={value == null ? "" : String(value)}
      // A form shows an error below the field when the number is too large, so the input does not limit it.
      {...(vertical ? { onEdit: edit, limit: Infinity } : { callback: commit })}
      // Phones show the number keyboard for this field, which has no minus key.
      minusAllowed={Platform.OS === "web" && (limits.min ?? -1) < 0}
      precision={field.props.precision ?? undefined}
      minValue={limits.min}
      maxValue={limits.max}
      disabled={disabled}
      style={vertical ? styles.inForm : isReadOnly && styles.toRead}
    />
  );
  const unitLabel = unit ?? <Text style={[Type.row, isReadOnly && styles.toRead]}>{field.props.unit}</Text>;
  if (vertical)
    return (
      <SlotOptionSetting {...formProps} disabled={disabled} renderLeft={input} renderRight={unitLabel} />
    );
  return (
    <SettingItem
      label={field.name}
      itemType={ItemType.Element}
      itemValue={
        <View style={styles.content}>
          {input}
          {unitLabel}
        </View>
      }
    />
  );
}

const styles = StyleSheet.create({
  inForm: { flexGrow: 1, textAlign: "left", fontSize: 16 },
  toRead: { color: Colors.hint },
  content: { flexShrink: 1, flexDirection: "row", alignItems: "center" },
});
