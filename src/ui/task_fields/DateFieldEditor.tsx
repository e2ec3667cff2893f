import { formatTime, timeTruncateToMinute } from "@/common/dates";
import { alert } from "@/navigation/alert";
import type { Ms } from "@/records/common";
import { CUSTOM_FIELD_DATE } from "@/ui/kit/forms/dataFields";
import type { DateMode } from "@/ui/kit/forms/dateChoice";
import { DatePickerItem } from "@/ui/kit/forms/DatePickerItem";
import { DateSetting } from "@/ui/kit/forms/DateSetting";

import { checkField } from "./checkField";
import { ReadOnlyRow } from "./ReadOnlyRow";
import type { TaskFieldProps } from "./TaskField";
import { useFieldValue, useTaskValue } from "./taskValues";
import { useFieldProps } from "./useFieldProps";

const modes: Partial<Record<string, DateMode>> = {
  [CUSTOM_FIELD_DATE.YEAR]: "year",
  [CUSTOM_FIELD_DATE.MONTH]: "month",
  [CUSTOM_FIELD_DATE._MONTH]: "month",
  [CUSTOM_FIELD_DATE.MINUTE]: "datetime",
  [CUSTOM_FIELD_DATE._MINUTE]: "datetime",
};

const toDate = (time: Ms | null | undefined) => (time ? new Date(time) : undefined);

export function DateFieldEditor({ field, values, vertical, disabled, preview }: TaskFieldProps) {
  const value = useFieldValue(values, field) as Ms | null | undefined;
  // A task does not begin after its end.
  const min = useTaskValue(values, (task) => (field.id === "end_at" ? task?.begin_at : undefined));
  const max = useTaskValue(values, (task) => (field.id === "begin_at" ? task?.end_at : undefined));
  const { formProps } = useFieldProps(values, field, "填写");
  const { format } = field.props;
  const mode = modes[format ?? ""];
  const change = (date: Date) => void values.change(field, timeTruncateToMinute(+date));
  const changeInOrder = (date: Date) => {
    // A colleague may have moved the other date since the picker opened. The service checks the rules of the field.
    const error = checkField({ ...field, value_rules: [] }, +date, values.getTask());
    if (error) alert(error);
    else change(date);
  };

  if (vertical)
    return (
      <DateSetting
        {...formProps}
        value={toDate(value)}
        settingMode={mode}
        dateFormat={format}
        onChange={(_, date) => change(date)}
      />
    );
  if (preview) return <ReadOnlyRow label={field.name}>{value ? formatTime(value, format) : ""}</ReadOnlyRow>;
  return (
    <DatePickerItem
      label={field.name}
      itemValue={value ?? undefined}
      dateMode={mode}
      dateFormat={format}
      minDate={toDate(min)}
      maxDate={toDate(max)}
      disabled={disabled}
      onDateChange={changeInOrder}
    />
  );
}
