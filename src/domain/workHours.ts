import type { Id, Ms } from "@/records/common";
import type { TeamWorkHoursRow } from "@/records/tasks";

/** Missing ones are 0. Rounded, as 1.1 + 3.5 is 4.6 and not 4.6000000000000005 hours. */
export const sumHours = (...hours: (number | null | undefined)[]) =>
  Math.round(1000 * hours.reduce<number>((sum, some) => sum + (some ?? 0), 0)) / 1000;

interface DayOfUser {
  totalHrWorkHours: number;
  estChannels: { channelId: Id; channelName: string; hrWorkHours: number }[];
}

/** Groups a team's work hours by user and day and by day alone; hours not yet worked count as estimated. */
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
