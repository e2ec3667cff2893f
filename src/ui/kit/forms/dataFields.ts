import type { DataField, DataMeta } from "@/records/definitions";
import type { Task } from "@/records/tasks";

/** The formats that a date field can have. The format also determines the wheels of the field's picker. */
export const CUSTOM_FIELD_DATE = {
  YEAR: "YYYY",
  MONTH: "YYYY/MM",
  DAY: "YYYY/MM/DD",
  MINUTE: "YYYY/MM/DD HH:mm",
  _MONTH: "YYYY-MM",
  _DAY: "YYYY-MM-DD",
  _MINUTE: "YYYY-MM-DD HH:mm",
} as const;

/** Whether a task keeps the field's value in its `props`. */
export const isCustomField = (field: Pick<DataField, "systemic" | "basic">) =>
  !field.systemic && !field.basic;

export const isBasicField = ({ basic }: Pick<DataField, "basic">) => !!basic;

/** Returns the fields by id, in the order of the definition. */
export const getFieldsMap = (dataMeta: Pick<DataMeta, "fields"> | null | undefined) =>
  new Map(dataMeta?.fields.map((field) => [field.id, field]));

export const getTaskFieldValue = (task: Task, field: DataField): unknown =>
  isCustomField(field) ? task.props?.[field.id] : task[field.id as keyof Task];

type Rules = Pick<DataField["value_rules"][number], "type" | "value">[];

/** Returns the limits that a field's rules set; the others are undefined. A maximum of 0 means no limit. */
export function getRuleProps(rules: Rules = []) {
  const valueOf = (type: Rules[number]["type"]) =>
    rules.find((rule) => rule.type === type)?.value ?? undefined;
  return {
    // Optional fields can have this rule, too, with the value false.
    required: valueOf("required") === true,
    minLength: valueOf("minLength") as number | undefined,
    maxLength: (valueOf("maxLength") || undefined) as number | undefined,
    min: valueOf("min") as number | undefined,
    max: (valueOf("max") || undefined) as number | undefined,
  };
}

export const getPlaceholder = (name: string, verb: "填写" | "选择", required = false) =>
  `请${verb}${name}${required ? "(必填)" : ""}`;

export const formatRequiredMessage = (name: string) => `${name}必须填写`;
export const formatMinLengthMessage = (name: string, length: number) => `${name}不能少于${length}个字`;
export const formatMaxLengthMessage = (name: string, length: number) => `${name}不能多于${length}个字`;
export const formatMinMessage = (name: string, min: number) => `${name}不能小于${min}`;
export const formatMaxMessage = (name: string, max: number) => `${name}不能大于${max}`;
