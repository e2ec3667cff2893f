import { useState } from "react";

import type { ScreenProps } from "@/navigation/nav";
import { resolveDateWheels, getParts, type DateBounds, type DateMode } from "@/ui/kit/forms/dateChoice";
import { DateWheels } from "@/ui/kit/forms/DateWheels";

import { WheelSheet } from "./WheelSheet";

export interface DatePickerProps extends DateBounds {
  mode?: DateMode;
  /** The date that is selected at first. Defaults to the current time. */
  defaultValue?: Date;
  onCancelPress?: () => void;
  onConfirmPress?: (date: Date) => void;
  /** Called at the tap, before the sheet closes. For callers such as `askDate` that await the closing themselves. */
  onChoose?: (date: Date) => void;
  /** Called when the sheet has slid out after a cancel. */
  handleClose?: () => void;
}

const CONFIRM_DELAY_MS = 100;

/** A bottom sheet for choosing a date or a time. */
export default function DatePicker({
  componentId,
  mode = "datetime",
  defaultValue,
  minDate,
  maxDate,
  minuteStep = 15,
  onCancelPress,
  onConfirmPress,
  onChoose,
  handleClose,
}: ScreenProps<DatePickerProps>) {
  const bounds = { minDate, maxDate, minuteStep };
  const [date, setDate] = useState(
    () => resolveDateWheels(getParts(defaultValue ?? new Date()), bounds).date,
  );
  const confirm = () => {
    onChoose?.(date);
    setTimeout(() => onConfirmPress?.(date), CONFIRM_DELAY_MS);
  };
  return (
    <WheelSheet
      componentId={componentId}
      label="选择时间"
      onCancel={onCancelPress}
      onCancelled={handleClose}
      onConfirm={confirm}
    >
      <DateWheels mode={mode} value={date} onChange={setDate} {...bounds} />
    </WheelSheet>
  );
}
