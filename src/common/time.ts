import { DAY, WEEK } from "@/constants/general";

/** Times are milliseconds since the epoch; days, months and years are those of the device's time zone. */
interface ClockParts {
  hour?: number;
  minute?: number;
  second?: number;
  millisecond?: number;
}

export const getNowTimestamp = () => Date.now();

export const getTimestampOfZero = (time: number) => new Date(time).setHours(0, 0, 0, 0);

export const getTodayTimeStampOfZero = () => getTimestampOfZero(Date.now());

export function getTimestampOfTarget(time: number, parts: ClockParts) {
  const date = new Date(time);
  return date.setHours(
    parts.hour ?? date.getHours(),
    parts.minute ?? date.getMinutes(),
    parts.second ?? date.getSeconds(),
    parts.millisecond ?? date.getMilliseconds(),
  );
}

/** The hours of the day in which the app may push its guide. */
export function getTodayPushTimestamps() {
  const today = new Date();
  return { startTimestamp: today.setHours(10, 30, 0, 0), endTimestamp: today.setHours(16, 30, 0, 0) };
}

export function getTimestampsOfZero(from: number, to: number) {
  const last = getTimestampOfZero(to);
  const times = [];
  for (let time = getTimestampOfZero(from); time <= last; time += DAY) times.push(time);
  return times;
}

/** Cuts the time from `from` up to, not including, `to` into ranges of at most `step`, both ends included. */
export function sliceTimestamp(from: number, to: number, step = WEEK) {
  const ranges: { from: number; to: number }[] = [];
  if (from < 0 || to < 0) return ranges;
  for (let start = from; start < to; start += step)
    ranges.push({ from: start, to: Math.min(start + step, to) - 1 });
  return ranges;
}

/** The bounds of the calendar months that the time from `from` to `to` touches; each pair of neighbours is one slice. */
export function sliceTimesIntoMonth(from?: number | null, to?: number | null) {
  if (!from || !to || from > to) return null;
  const end = to + 1;
  const bounds = [from];
  const first = new Date(from);
  const monthAfter = (count: number) => new Date(first.getFullYear(), first.getMonth() + count, 1).getTime();
  for (let count = 1, month = monthAfter(1); month < end; month = monthAfter(++count)) bounds.push(month);
  return [...bounds, end];
}

export const getYearBeginTimestamp = (year: number) => new Date(year, 0, 1).getTime();

export const getYearEndTimestamp = (year: number) => getYearBeginTimestamp(year + 1) - 1;
