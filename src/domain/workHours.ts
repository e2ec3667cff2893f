import type { Id, Ms } from "@/records/common";
import type { TeamWorkHoursRow } from "@/records/tasks";

/** Adds hours; missing values are 0. Rounded, because 1.1 + 2.2 would be 3.3000000000000003 instead of 3.3. */
export const sumHours = (...hours: (number | null | undefined)[]) =>
  Math.round(1000 * hours.reduce<number>((sum, value) => sum + (value ?? 0), 0)) / 1000;

interface DayOfUser {
  totalHrWorkHours: number;
  estChannels: { channelId: Id; channelName: string; hrWorkHours: number }[];
}

/** Groups a team's work hours by user and day, and by day alone. Estimates count where no hours were worked yet. */
export function formatOverviewWorkHours(rows: TeamWorkHoursRow[] | null | undefined) {
  if (!rows) return null;
  const userGroupWorkHoursMap: Record<Id, Record<Ms, DayOfUser | undefined> | undefined> = {};
  const dateGroupWorkHoursMap: Record<Ms, number | undefined> = {};

  for (const { user_id, work_date, channel_id, name, work_hours, est_work_hours } of rows) {
    if (!work_date) continue;
    const hours = work_hours || est_work_hours || 0;
    dateGroupWorkHoursMap[work_date] = sumHours(dateGroupWorkHoursMap[work_date], hours);

    const days = (userGroupWorkHoursMap[user_id] ??= {});
    const day = (days[work_date] ??= { totalHrWorkHours: 0, estChannels: [] });
    day.totalHrWorkHours = sumHours(day.totalHrWorkHours, hours);
    day.estChannels.push({ channelId: channel_id, channelName: name, hrWorkHours: hours });
  }
  return { userGroupWorkHoursMap, dateGroupWorkHoursMap };
}
