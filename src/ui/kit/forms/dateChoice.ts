export type DateMode = "year" | "month" | "date" | "time" | "datetime";

export interface DateBounds {
  minDate?: Date;
  maxDate?: Date;
  /** The minutes between two options of the minute wheel. */
  minuteStep?: number;
}

/** Year, month (from 1), day, hour and minute. */
export type DateParts = number[];

interface Wheel {
  from: number;
  to: number;
  step: number;
}

const MINUTE_PART = 4;

export const getParts = (date: Date): DateParts => [
  date.getFullYear(),
  date.getMonth() + 1,
  date.getDate(),
  date.getHours(),
  date.getMinutes(),
];

const toDate = ([year, month, day, hour, minute]: DateParts) =>
  new Date(year!, month! - 1, day, hour, minute);

const getEarliest = () => new Date(2012, 0, 1);
const getLatest = () => new Date(new Date().getFullYear() + 10, 11, 31, 23, 59);

/**
 * Returns the date within the bounds that is nearest to the requested parts, and the range of each wheel. A range
 * depends on the wheels before it: months differ in their number of days, and the first and last day in their hours.
 */
export function resolveDateWheels(
  requested: DateParts,
  { minDate = getEarliest(), maxDate = getLatest(), minuteStep = 1 }: DateBounds,
) {
  const last = getParts(maxDate);
  last[MINUTE_PART]! -= last[MINUTE_PART]! % minuteStep;
  const stepMs = minuteStep * 60_000;
  const first = getParts(new Date(Math.min(Math.ceil(+minDate / stepMs) * stepMs, +toDate(last))));

  const parts: DateParts = [];
  const wheels: Wheel[] = [];
  let atFirst = true;
  let atLast = true;
  requested.forEach((part, i) => {
    const step = i === MINUTE_PART ? minuteStep : 1;
    const daysOfMonth = new Date(parts[0]!, parts[1]!, 0).getDate();
    const from = atFirst ? first[i]! : [0, 1, 1, 0, 0][i]!;
    const to = atLast ? last[i]! : [9999, 12, daysOfMonth, 23, 60 - step][i]!;
    const chosen = Math.min(Math.max(part - (part % step), from), to);
    parts.push(chosen);
    wheels.push({ from, to, step });
    atFirst &&= chosen === from;
    atLast &&= chosen === to;
  });
  return { date: toDate(parts), parts, wheels };
}
