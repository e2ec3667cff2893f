import type { FieldOption } from "@/records/definitions";

export type OptionValue = FieldOption["value"];

/** The options that can be chosen: of a group its children, however deep. */
export const getLeafOptions = (options: readonly FieldOption[]): FieldOption[] =>
  options.flatMap((option) => (option.children ? getLeafOptions(option.children) : option));

/** What a field holds, one value or several, as a list. */
export const toValues = (value: unknown): OptionValue[] =>
  Array.isArray(value) ? value : value == null || value === "" ? [] : [value as OptionValue];
