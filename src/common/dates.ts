import dayjs, { type ManipulateType } from "dayjs";

import { MINUTE } from "@/constants/general";

/** Times are milliseconds since the epoch, written in the device's time zone and the locale of the app. */

function postTime(time: number, thisYear: string, otherYears: string): string {
  const today = dayjs().startOf("day");
  const posted = dayjs(time);
  if (!posted.isBefore(today)) return posted.format("HH:mm");
  return posted.format(posted.year() === today.year() ? thisYear : otherYears);
}

export const getPostTime = (time: number) => postTime(time, "MM-DD HH:mm", "YYYY-MM-DD HH:mm");

export const getPostTimeShortly = (time: number) => postTime(time, "MM-DD", "YYYY-MM-DD");

export const formatTime = (time: number, pattern = "YYYY-MM-DD") => dayjs(time).format(pattern);

/** Seconds as "HH:mm:ss"; a negative duration comes back as it is. */
export function formatDuration(duration: number): string | number {
  if (duration <= -1) return duration;
  const parts = [duration / 3600, (duration / 60) % 60, duration % 60];
  return parts.map((part) => String(Math.trunc(part)).padStart(2, "0")).join(":");
}

/** Keeps the time of day. A day that the new month lacks becomes its last day. */
export const addMonthTime = (time: number, months: number) => dayjs(time).add(months, "month").valueOf();

/** The start of the unit that holds the time and those of the units before it, newest first. */
export function getLatestDays(time: number, unit: Exclude<ManipulateType, "ms">, count: number): number[] {
  const newest = dayjs(time).startOf(unit);
  return Array.from({ length: count }, (_, i) => newest.subtract(i, unit).valueOf());
}

export type CalendarUnit = "day" | "week" | "month" | "year";

/** The first millisecond of the unit that holds the time. */
export const getTruncateStartTime = (unit: CalendarUnit = "week", time = Date.now()) =>
  dayjs(time).startOf(unit).valueOf();

/** The first and the last millisecond of the unit that holds the time. */
export const getTimeRange = (unit: CalendarUnit = "week", time = Date.now()) => ({
  startTime: getTruncateStartTime(unit, time),
  // Where clocks go back at midnight, endOf() is an hour too early.
  endTime: dayjs(time).add(1, unit).startOf(unit).valueOf() - 1,
});

/** Returns all units from the one that holds `from` to the one that holds `to`. */
export function getTimeRanges(unit: CalendarUnit = "week", from: number, to: number | undefined) {
  const ranges: ReturnType<typeof getTimeRange>[] = [];
  if (to === undefined) return ranges;
  for (
    let range = getTimeRange(unit, from);
    range.startTime <= to;
    range = getTimeRange(unit, range.endTime + 1)
  )
    ranges.push(range);
  return ranges;
}

// Not startOf(): where clocks go back, it moves the second of two equal hours to the first.
export const timeTruncateToMinute = (time: number) => Math.floor(time / MINUTE) * MINUTE;

export const getDeviceTimezoneAsync = async () => Intl.DateTimeFormat().resolvedOptions().timeZone;

// How far clocks are ahead of UTC at present, in minutes.

export const getDeviceUtcOffset = () => dayjs().utcOffset();

export function getUtcOffsetForTimeZone(timeZone: string) {
  const now = new Date();
  // Swedish times have the format of ISO 8601.
  const localTime = now.toLocaleString("sv-SE", { timeZone }).replace(" ", "T");
  return Math.round((Date.parse(`${localTime}Z`) - now.getTime()) / MINUTE);
}
