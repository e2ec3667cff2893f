import { formatTime } from "@/common/dates";
import type { DataField, DataMeta } from "@/records/definitions";
import { getRuleProps, isCustomField } from "@/ui/kit/forms/dataFields";

/** Returns the staff fields that the company has added to the built-in ones. Their values are in `StaffView.props`. */
export const getCustomFields = (dataMeta: DataMeta | null): DataField[] =>
  dataMeta?.fields?.filter(isCustomField) ?? [];

/** Returns a value as it is shown. 0 is shown as an empty text. */
export function getFieldTextValue({ form_type, props }: DataField, value: string | number | undefined) {
  if (!value) return "";
  return form_type === "Date" ? formatTime(Number(value), props?.format) : String(value);
}

/** Removes the decimals that the field does not keep. If the field keeps none, only the decimal point is removed. */
export function truncateDecimals(text: string, precision = 0) {
  const [whole, decimals] = text.trim().split(".");
  if (decimals === undefined) return whole!;
  return precision ? `${whole || 0}.${decimals.slice(0, precision)}` : whole + decimals;
}

/** Returns what is wrong with a text according to the rules of the field, or an empty text. */
export function getTextError({ name, value_rules }: DataField, text: string): string {
  const { required, minLength = 0, maxLength = Infinity } = getRuleProps(value_rules);
  if (!text) return required ? `${name}必须填写!` : "";
  const { length } = text.trim();
  if (length > maxLength) return `${name}不能多于 ${maxLength} 个字!`;
  return length < minLength ? `${name}不能少于 ${minLength} 个字!` : "";
}
