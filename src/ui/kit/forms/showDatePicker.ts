import { showModalOverCurrentContext } from "@/navigation/helpers";
import type { DatePickerProps } from "@/ui/kit/forms/DatePicker";

/** Opens the date picker in a sheet over the current screen. By default, every minute can be chosen. */
export function showDatePicker(props: DatePickerProps) {
  showModalOverCurrentContext("DatePicker", { minuteStep: 1, ...props });
}
