import type { Id, Ms } from "@/records/common";
import type { DepartmentView, Person } from "@/records/organisation";
import type { ChannelReport, MemberWorkHours, Step, Task, WorkHoursSummary } from "@/records/tasks";

import { path } from "../path";
import type { StatusReply } from "../requests";
import { del, get, getList, post, postForList, put } from "../requests";

type TeamRange = Pick<DepartmentView, "id" | "parent_id" | "name" | "member_ids">;

/** The departments and people whose work the user may see. */
export interface TaskViewRange {
  departments?: DepartmentView[];
  subordinate?: TeamRange;
  range?: TeamRange;
}

/** A task's members by the departments they come from. */
export interface TaskDepartmentMembers {
  member_count: number;
  department_members: { id: number; name: string; user_ids: Id[] | null }[];
}

export interface GoalValue {
  create_at: Ms;
  finished_value: number;
}

export type ChannelReportBody = Pick<
  ChannelReport,
  "channel_id" | "content" | "risk" | "risk_plan" | "for_help"
> & { mention_ids: Id[] };

/** The latest report of a subtask; without `id`, the subtask has no report yet. */
export type ChildReport = Partial<ChannelReport> & { channel_name: string; progress?: number };

type Named = Pick<Person, "user_id" | "name" | "nickname">;

/** Task views, work hours and progress reports. A task has the same id as its channel. */
export const progressRoutes = {
  loadIntervalRootedTasks: (enterpriseId: Id, from: Ms, to: Ms) =>
    getList<Task>(path`/enterprises/${enterpriseId}/tasks/rooted/${from}/${to}`),
  loadTasksViewRange: (enterpriseId: Id) =>
    get<TaskViewRange>(path`/enterprises/${enterpriseId}/tasks/view/range`),
  getTaskCompareTree: (taskId: Id) => get<unknown>(path`/tasks/${taskId}/compare_tree`),
  loadStatisticTaskDepartmentsMembers: (taskId: Id) =>
    get<TaskDepartmentMembers>(path`/tasks/${taskId}/statistics/departments/members`),
  loadStatisticTaskDepartmentsWorkHours: (taskId: Id) =>
    getList<{ id: number; name: string; work_hours?: number }>(
      path`/tasks/${taskId}/statistics/departments/work_hours`,
    ),
  loadStatisticTaskMembersWorkHours: (taskId: Id) =>
    getList<Named & { est_work_hours?: number; work_hours?: number }>(
      path`/tasks/${taskId}/statistics/members/work_hours`,
    ),
  loadTaskGoalValues: (enterpriseId: Id, channelId: Id, subId?: Id) =>
    getList<GoalValue>(
      path`/enterprises/${enterpriseId}/channels/${channelId}` +
        (subId ? path`/${subId}` : "") +
        "/goal_value",
    ),
  batchLoadTaskSteps: (_enterpriseId: Id, taskIds: Id[]) =>
    postForList<Step>("/channels/steps", { channel_ids: taskIds }),

  loadTaskMemberWorkHours: (taskId: Id) => getList<MemberWorkHours>(path`/channels/${taskId}/work_hours`),
  /** Rows without an id are new. */
  createOrUpdateTaskMemberWorkHours: (taskId: Id, records: Partial<MemberWorkHours>[]) =>
    post<StatusReply>(path`/channels/${taskId}/work_hours`, records),
  deleteTaskMemberWorkHours: (taskId: Id, recordIds: number[]) =>
    del<StatusReply>(path`/channels/${taskId}/work_hours`, recordIds),
  loadTaskWorkHoursSummary: (taskId: Id) =>
    get<WorkHoursSummary>(path`/channels/${taskId}/work_hours/summary`),
  batchGetLTaskWorkHours: (taskIds: Id[]) =>
    postForList<MemberWorkHours>("/channels/work_hours", { channel_ids: taskIds }),

  addChannelReport: (channelId: Id, report: ChannelReportBody) =>
    post<ChannelReport>(path`/channels/${channelId}/reports`, report),
  updateChannelReport: (channelId: Id, reportId: number, report: ChannelReportBody) =>
    put<ChannelReport>(path`/channels/${channelId}/reports/${reportId}`, report),
  deleteChannelReport: (channelId: Id, reportId: number) =>
    del<StatusReply>(path`/channels/${channelId}/reports/${reportId}`),
  loadChannelReportList: (channelId: Id, reportId: number, count: number) =>
    getList<ChannelReport>(path`/channels/${channelId}/reports/${reportId}/before/${count}`),
  loadChannelReportChildList: (channelId: Id) =>
    getList<ChildReport>(path`/channels/${channelId}/reports/children`),
  loadLatestChannelReport: (channelId: Id) =>
    get<ChannelReport | null>(path`/channels/${channelId}/view/report`),
  loadChannelProgressRange: (channelId: Id) => get<unknown>(path`/channels/${channelId}/progress/range`),
  getOverviewChannelReportList: (
    enterpriseId: Id,
    reportId: number,
    readStatus: "all" | "read" | "unread" = "all",
    count = 30,
  ) =>
    getList<ChannelReport>(
      path`/enterprises/${enterpriseId}/reports/${readStatus}/${reportId}/before/${count}`,
    ),
  getReportUnreadCount: (enterpriseId: Id) =>
    get<number>(path`/enterprises/${enterpriseId}/reports/unread/count`),
  readReports: (reportIds: number[]) => post<StatusReply>("/reports/read", reportIds),
};
