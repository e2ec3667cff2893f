import { useState } from "react";

import type { ScreenProps } from "@/navigation/nav";
import { resolveDateWheels, getParts, type DateBounds, type DateMode } from "@/ui/kit/forms/dateChoice";
import { DateWheels } from "@/ui/kit/forms/DateWheels";

import { WheelSheet } from "./WheelSheet";

export interface DatePickerProps extends DateBounds {
  mode?: DateMode;
  /** Where the wheels stand at first; now, unless given. */
  defaultValue?: Date;
  onCancelPress?: () => void;
  onConfirmPress?: (date: Date) => void;
  /** At the tap: for who waits until the sheet has gone. */
  onChoose?: (date: Date) => void;
  /** The sheet has slid out after a cancel. */
  handleClose?: () => void;
}

const CONFIRM_DELAY_MS = 100;

/** A sheet from the bottom in which a date or a time is picked. */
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
