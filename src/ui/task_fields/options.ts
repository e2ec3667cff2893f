import type { FieldOption } from "@/records/definitions";

export type OptionValue = FieldOption["value"];

/** Returns the options that can be chosen. A group is replaced by its children, at any depth. */
export const getLeafOptions = (options: readonly FieldOption[]): FieldOption[] =>
  options.flatMap((option) => (option.children ? getLeafOptions(option.children) : option));

/** Returns the value of a field as a list, whether the field has one value or several. */
export const toValues = (value: unknown): OptionValue[] =>
  Array.isArray(value) ? value : value == null || value === "" ? [] : [value as OptionValue];
