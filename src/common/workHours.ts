import type { Id, Ms } from "@/records/common";
import type { TeamWorkHoursRow } from "@/records/tasks";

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
    dateGroupWorkHoursMap[work_date] = (dateGroupWorkHoursMap[work_date] ?? 0) + hours;

    const days = (userGroupWorkHoursMap[user_id] ??= {});
    const day = (days[work_date] ??= { totalHrWorkHours: 0, estChannels: [] });
    day.totalHrWorkHours += hours;
    day.estChannels.push({ channelId: channel_id, channelName: name, hrWorkHours: hours });
  }
  return { userGroupWorkHoursMap, dateGroupWorkHoursMap };
}
