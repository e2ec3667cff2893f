import { askFor } from "@/navigation/askFor";
import { transparentModalOptions } from "@/navigation/helpers";

import type { DatePickerProps } from "./DatePicker";

/** The date picker as a question: gives the date once the sheet has gone, or nothing when the user left. */
export async function askDate(
  choice: Pick<DatePickerProps, "mode" | "defaultValue" | "minDate" | "maxDate">,
): Promise<Date | undefined> {
  let chosen: Date | undefined;
  const onChoose = (date: Date) => void (chosen = date);
  await askFor("DatePicker", { minuteStep: 1, ...choice, onChoose }, undefined, transparentModalOptions);
  return chosen;
}
