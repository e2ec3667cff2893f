import dayjs from "dayjs";
import quarterOfYear from "dayjs/plugin/quarterOfYear";

import { parseAnyToNumArr } from "@/common/parse";
import type { Ms } from "@/records/common";
import type { Operator, RelativeTime } from "@/records/filters";

dayjs.extend(quarterOfYear);

const periods: Record<RelativeTime, ["day" | "week" | "month" | "quarter", away: number]> = {
  TODAY: ["day", 0],
  YESTERDAY: ["day", -1],
  TOMORROW: ["day", 1],
  THIS_WEEK: ["week", 0],
  LAST_WEEK: ["week", -1],
  NEXT_WEEK: ["week", 1],
  THIS_MONTH: ["month", 0],
  LAST_MONTH: ["month", -1],
  NEXT_MONTH: ["month", 1],
  THIS_QUARTER: ["quarter", 0],
  LAST_QUARTER: ["quarter", -1],
  NEXT_QUARTER: ["quarter", 1],
};

/**
 * The first and the last millisecond that a filter's time value means: a word such as "THIS_WEEK", or the pair itself.
 * Null for anything else. Weeks begin as the app's locale has it.
 */
export function filteredTimeFormat(value: unknown, now: Ms = Date.now()): [from: Ms, to: Ms] | null {
  if (Array.isArray(value)) return value.length === 2 ? (parseAnyToNumArr(value) as [Ms, Ms]) : null;
  const period = periods[value as RelativeTime];
  if (!period) return null;
  const [unit, away] = period;
  // The plugin's types keep its unit apart from the others.
  const day = dayjs(now).add(away, unit as "day");
  return [day.startOf(unit).valueOf(), day.endOf(unit).valueOf()];
}

/** Whether a time, which may be unset, passes a condition. */
export function checkCriteriaFieldTimeAt(time: Ms | null | undefined, operator: Operator, value: unknown) {
  if (operator === "IsNull") return !time;
  if (operator === "IsNotNull") return !!time;
  const range = filteredTimeFormat(value);
  if (!range) return true;
  if (!time) return false;
  const [from, to] = range;
  switch (operator) {
    case "GT":
      return time > to;
    case "LT":
      return time < from;
    case "GTE":
      return time >= from;
    case "LTE":
      return time <= to;
    case "EQ":
      return time >= from && time <= to;
    case "NEQ":
      return time < from || time > to;
    default:
      return true;
  }
}
