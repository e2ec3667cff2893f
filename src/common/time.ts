import { MINUTE, WEEK } from "@/constants/general";

/** Times are milliseconds since the epoch; days, months and years are those of the device's time zone. */

/** Returns the midnight that begins the day of `time`, or a day that is `days` later. */
export function getDayStart(time: number, days = 0): number {
  const date = new Date(time);
  return new Date(date.getFullYear(), date.getMonth(), date.getDate() + days).getTime();
}

/** Returns the midnight that begins the month of `time`, or a month that is `months` later. */
export function getMonthStart(time: number, months = 0): number {
  const date = new Date(time);
  return new Date(date.getFullYear(), date.getMonth() + months, 1).getTime();
}

/** Sets some parts of the time of day. The other parts stay as they are. */
export function getTimestampOfTarget(
  time: number,
  parts: { hour?: number; minute?: number; second?: number; millisecond?: number },
): number {
  const date = new Date(time);
  return date.setHours(
    parts.hour ?? date.getHours(),
    parts.minute ?? date.getMinutes(),
    parts.second ?? date.getSeconds(),
    parts.millisecond ?? date.getMilliseconds(),
  );
}

export const getTimestampOfZero = (time: number) => getDayStart(time);

export const getTodayTimeStampOfZero = () => getTimestampOfZero(Date.now());

/** The midnights from the day that holds `from` to the one that holds `to`. */
export function getTimestampsOfZero(from: number, to: number) {
  const midnights: number[] = [];
  for (let day = getDayStart(from); day <= to; day = getDayStart(day, 1)) midnights.push(day);
  return midnights;
}

/** Returns the period in which today's hints are shown: from 10:30 to 16:30. */
export function getTodayPushTimestamps() {
  const midnight = getTodayTimeStampOfZero();
  return {
    startTimestamp: getTimestampOfTarget(midnight, { hour: 10, minute: 30 }),
    endTimestamp: getTimestampOfTarget(midnight, { hour: 16, minute: 30 }),
  };
}

/** Splits the time from `from` up to `to` (exclusive) into ranges of at most `step`, with inclusive bounds. */
export function sliceTimestamp(from: number, to: number, step = WEEK) {
  const ranges: { from: number; to: number }[] = [];
  if (from < 0 || to < 0) return ranges;
  for (let start = from; start < to; start += step)
    ranges.push({ from: start, to: Math.min(start + step, to) - 1 });
  return ranges;
}

/** Returns the bounds of the calendar months between `from` and `to`. Two adjacent bounds enclose one slice. */
export function sliceTimesIntoMonth(from?: number | null, to?: number | null) {
  if (!from || !to || from > to) return null;
  const end = to + 1;
  const bounds = [from];
  for (let month = getMonthStart(from, 1); month < end; month = getMonthStart(month, 1)) bounds.push(month);
  return [...bounds, end];
}

export const getYearBeginTimestamp = (year: number) => new Date(year, 0, 1).getTime();

export const getYearEndTimestamp = (year: number) => getYearBeginTimestamp(year + 1) - 1;

/** Returns the default start and end of a new task: today's working hours, or tomorrow's if today's are over. */
export function getInitTime(begin = 0, end = 0) {
  const midnight = getTodayTimeStampOfZero();
  const at = (hour: number) => getTimestampOfTarget(midnight, { hour });
  const beginAt = begin > midnight ? begin : at(9);
  const endAt = end > midnight ? end : at(18);
  const now = Math.floor(Date.now() / MINUTE) * MINUTE;
  return now < endAt ? { beginAt, endAt } : { beginAt: at(24 + 9), endAt: at(24 + 18) };
}
