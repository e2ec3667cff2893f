import type { RepeatRule } from "@/records/notices";

const options = (from: number, to: number, unit: string) =>
  Array.from({ length: to - from + 1 }, (_, i) => ({ label: `${from + i}${unit}`, value: from + i }));

/** Reminders go out by day. */
export const HOUR_OPTIONS = options(6, 21, "时");
export const MINUTE_OPTIONS = options(0, 59, "分");
export const DATE_OPTIONS = options(1, 31, "日");
export const DAY_OPTIONS = [..."日一二三四五六"].map((day, i) => ({ label: `周${day}`, value: i + 1 }));
/** By the first month that they stand for. */
export const QUARTER_OPTIONS = [..."初中末"].map((part, i) => ({ label: `每个季度${part}`, value: i + 1 }));

export const CYCLE_TYPES_LABEL: Record<RepeatRule["type"], string> = {
  "": "不重复",
  day: "每日",
  week: "每周",
  month: "每月",
  quarter: "每季度",
  year: "每年",
};

type Options = typeof HOUR_OPTIONS;

/** When a reminder comes, in one line. */
export function formatRepeatRuleToText(rule: RepeatRule | undefined): string {
  if (!rule) return "";
  const { type, month = [], day, hour, minute } = rule;
  const pick = (list: Options, values: number[] | undefined) =>
    list.find(({ value }) => value === values?.[0])?.label;
  const days = type === "week" ? DAY_OPTIONS : type && type !== "day" ? DATE_OPTIONS : [];
  return [
    type === "quarter" ? pick(QUARTER_OPTIONS, month) : CYCLE_TYPES_LABEL[type],
    type === "year" && month.map((number) => `${number}月`).join("、"),
    pick(days, day),
    pick(HOUR_OPTIONS, hour),
    pick(MINUTE_OPTIONS, minute),
  ]
    .filter(Boolean)
    .join("，");
}
