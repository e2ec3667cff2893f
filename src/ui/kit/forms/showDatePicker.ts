import { showModalOverCurrentContext } from "@/navigation/helpers";
import type { DatePickerProps } from "@/ui/kit/forms/DatePicker";

/** Picks a date or a time to the minute, in a sheet over the current screen. */
export function showDatePicker(props: DatePickerProps) {
  showModalOverCurrentContext("DatePicker", { minuteStep: 1, ...props });
}
