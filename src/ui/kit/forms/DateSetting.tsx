import { memo } from "react";

import { formatTime } from "@/common/dates";
import { useGuardedPress } from "@/ui/kit/buttons/useGuardedPress";
import type { DateMode } from "@/ui/kit/forms/dateChoice";
import { FieldChoice, FieldText } from "@/ui/kit/forms/FieldChoice";
import { SettingFieldBase, type SettingFieldProps } from "@/ui/kit/forms/SettingFieldBase";
import { showDatePicker } from "@/ui/kit/forms/showDatePicker";

interface Props extends SettingFieldProps {
  id: string;
  value: Date | null | undefined;
  onChange: (id: string, date: Date) => void;
  settingMode?: DateMode;
  dateFormat?: string;
  placeholder?: string;
  /** The date that is shown, and that the picker starts with, while there is no value. */
  defaultValue?: Date;
  minDate?: Date;
  maxDate?: Date;
}

const formats: Partial<Record<DateMode, string>> = { time: "HH:mm", datetime: "YYYY-MM-DD HH:mm" };

export const DateSetting = memo(function DateSetting({
  id,
  value,
  onChange,
  settingMode = "date",
  dateFormat = formats[settingMode],
  placeholder,
  defaultValue,
  minDate,
  maxDate,
  ...field
}: Props) {
  const shown = value ?? defaultValue;
  const pick = useGuardedPress(() =>
    showDatePicker({
      mode: settingMode,
      defaultValue: shown,
      minDate,
      maxDate,
      onConfirmPress: (date) => onChange(id, date),
    }),
  );
  return (
    <SettingFieldBase role="button" onPress={field.disabled ? undefined : pick} {...field}>
      <FieldChoice>
        <FieldText text={shown && formatTime(+shown, dateFormat)} placeholder={placeholder} />
      </FieldChoice>
    </SettingFieldBase>
  );
});
