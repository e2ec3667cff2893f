import { askFor } from "@/navigation/askFor";
import { transparentModalOptions } from "@/navigation/helpers";

import type { DatePickerProps } from "./DatePicker";

/** Opens the date picker. Returns the date once the sheet has closed, or undefined if the user canceled. */
export async function askDate(
  choice: Pick<DatePickerProps, "mode" | "defaultValue" | "minDate" | "maxDate">,
): Promise<Date | undefined> {
  let chosen: Date | undefined;
  const onChoose = (date: Date) => void (chosen = date);
  await askFor("DatePicker", { minuteStep: 1, ...choice, onChoose }, undefined, transparentModalOptions);
  return chosen;
}
