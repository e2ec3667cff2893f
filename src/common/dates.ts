import dayjs, { type ManipulateType } from "dayjs";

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

/** Same time of day; a day that the month lacks becomes its last one. */
export const addMonthTime = (time: number, months: number) => dayjs(time).add(months, "month").valueOf();

/** The start of the unit that holds the time and those of the units before it, newest first. */
export function getLatestDays(time: number, unit: Exclude<ManipulateType, "ms">, count: number): number[] {
  const newest = dayjs(time).startOf(unit);
  return Array.from({ length: count }, (_, i) => newest.subtract(i, unit).valueOf());
}

export const timeTruncateToMinute = (time: number) => dayjs(time).startOf("minute").valueOf();
