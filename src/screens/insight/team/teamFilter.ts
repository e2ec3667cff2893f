import dayjs from "dayjs";

import type { TeamCriteria } from "@/client/routes/work";
import { formatTime } from "@/common/dates";
import { getMonthStart } from "@/common/time";
import type { Id, Ms } from "@/records/common";
import type { RelativeTime } from "@/records/filters";
import { filteredTimeFormat } from "@/store/tasks/lists/timeCriteria";

/** In `months`, `to` is the last millisecond of the span. In other spans, `to` is the start of the next one. */
export interface TimeSpan {
  from: Ms;
  to: Ms;
}

export type MemberSource = "subordinates" | "ranges" | "departments";

/** People can be chosen from only one source at a time. */
export interface MemberChoice {
  source: MemberSource;
  ids: Id[];
}

export type Role = TeamCriteria["role"];

/** The people and the period for a view of the team's work. */
export interface TeamFilter {
  members?: MemberChoice;
  role: Role;
  timeRange: TimeSpan;
  months: TimeSpan;
}

export type FilterField = keyof TeamFilter;

/** Returns the month that is `monthOffset` months from the current one. */
function getMonth(monthOffset: number, now = Date.now()): TimeSpan {
  return { from: getMonthStart(now, monthOffset), to: getMonthStart(now, monthOffset + 1) - 1 };
}

/** Returns the months from half a year ago to half a year from now. */
export const getAllMonths = () =>
  Array.from({ length: 13 }, (_, i) => {
    const value = getMonth(i - 6);
    return { title: formatTime(value.from, "YYYY-MM"), value };
  });

function getPeriod(period: RelativeTime, now?: Ms): TimeSpan {
  const [from, last] = filteredTimeFormat(period, now)!;
  return { from, to: last + 1 };
}

function getPreviousSevenDay(): TimeSpan {
  const today = dayjs().startOf("day");
  return { from: today.subtract(7, "day").valueOf(), to: today.valueOf() };
}

export const getPresetTimeRanges = (): { title: string; value?: TimeSpan }[] => [
  { title: "自定义" },
  { title: "前七天", value: getPreviousSevenDay() },
  { title: "本周", value: getPeriod("THIS_WEEK") },
  { title: "上周", value: getPeriod("LAST_WEEK") },
  { title: "本月", value: getPeriod("THIS_MONTH") },
  { title: "上月", value: getPeriod("LAST_MONTH") },
  { title: "本季", value: getPeriod("THIS_QUARTER") },
  { title: "上季", value: getPeriod("LAST_QUARTER") },
];

export const makeTeamFilter = (now: Ms): TeamFilter => ({
  role: "Admin",
  timeRange: getPeriod("THIS_WEEK", now),
  months: getMonth(0, now),
});
