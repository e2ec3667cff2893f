import type { ById, Id, Ms } from "@/records/common";
import type { FilterCondition } from "@/records/filters";
import type { Notice, NoticeSendingItem } from "@/records/notices";
import type {
  Label,
  Step,
  Task,
  TaskPaths,
  TaskTemplate,
  TaskWatch,
  TeamWorkHoursRow,
  TemplateNode,
} from "@/records/tasks";

import { path } from "../path";
import type { StatusReply } from "../requests";
import { del, get, getList, post, postForList, put } from "../requests";

export type NoticeBody = Pick<
  Notice,
  "enterprise_id" | "name" | "receivers" | "repeat_rule" | "expire_at" | "comment"
> & { next_at: Ms; version: 2; channel_id?: Id };

/** By sending id. */
export type SendingSummary = Record<
  string,
  { notice: Notice; sending: NoticeSendingItem; unconfirmed_count: number } | undefined
>;

export interface SendingReceiverInfo {
  unconfirmed_member_ids: Id[];
  finished_member_ids: Id[];
}

/** Pages of reminders and sendings begin with the newest unless an id is given. */
export const NoticeClient = {
  createNotices: (notice: NoticeBody) => post<Notice>("/notices", notice),
  getNoticesByNoticeIds: (noticeIds: number[]) => postForList<Notice>("/notices/list", noticeIds),
  getNoticesInChannel: (channelId: Id, count: number, beforeId = 0) =>
    getList<Notice>(path`/channels/${channelId}/notices/${beforeId}/before/${count}`),
  getNoticesInEnterprise: (enterpriseId: Id, count: number, beforeId = 0) =>
    getList<Notice>(path`/enterprises/${enterpriseId}/notices/${beforeId}/before/${count}`),
  getFinishedSendingsInChannel: (channelId: Id, count: number, beforeId = 0) =>
    getList<NoticeSendingItem>(
      path`/channels/${channelId}/notices/sendings/${beforeId}/finished/before/${count}`,
    ),
  getFinishedSendingsInEnterprise: (enterpriseId: Id, count: number, beforeId = 0) =>
    getList<NoticeSendingItem>(
      path`/enterprises/${enterpriseId}/notices/sendings/${beforeId}/finished/before/${count}`,
    ),
  pretreatNoticeSending: (noticeId: number) => post<StatusReply>(path`/notices/${noticeId}/pretreated`),
  loadSendingSummary: (sendingIds: number[]) =>
    post<SendingSummary>("/notices/sendings/summaries", sendingIds),
  loadSendingReceiverInfo: (sendingId: number) =>
    get<SendingReceiverInfo>(path`/notices/sendings/${sendingId}/receivers/info`),
  /** Loads the user's unanswered sendings, each as its reminder with `notice_sending`. */
  synchronousRunningSendingNotice: (afterSendingId: number, count: number) =>
    getList<Notice>(path`/notices/sendings/${afterSendingId}/unconfirmed/after/${count}`),
  modifyNotice: (noticeId: number, notice: NoticeBody) => put<Notice>(path`/notices/${noticeId}`, notice),
  deleteNotice: (noticeId: number) => del<StatusReply>(path`/notices/${noticeId}`),
  respondNotice: (sendingId: number, status: string) =>
    put<StatusReply>(path`/notices/sendings/${sendingId}/${status}`),
  respondNotices: (sendingIds: number[], status: string) =>
    put<StatusReply>(path`/notices/sendings/${status}`, sendingIds),
  delayNotice: (sendingId: number, minutes: number) =>
    put<StatusReply>(path`/notices/sendings/${sendingId}/delay/${minutes}`),
  getNoticesLimitNextAt: (enterpriseId: Id, first: number, second: number) =>
    getList<Notice>(path`/enterprises/${enterpriseId}/notices/${first}/${second}`),
  getNoticesLimitNoticeAt: (enterpriseId: Id, first: number, second: number) =>
    getList<Notice>(path`/enterprises/${enterpriseId}/notices/history/${first}/${second}`),
  updateNoticeStatus: (noticeId: number, status: string) =>
    put<StatusReply>(path`/notices/${noticeId}/${status}`),
};

type LabelType = Label["type"];

export const LabelClient = {
  createGoalUnitOrCustomStatus: (type: LabelType, name: string, enterpriseId: Id) =>
    post<Label>(path`/enterprises/${enterpriseId}/labels`, { type, name }),
  getEnterpriseCustomStatus: (enterpriseId: Id, type: LabelType) =>
    getList<Label>(path`/enterprises/${enterpriseId}/labels/type/${type}`),
  searchEnterpriseCustomStatus: (enterpriseId: Id, name: string, type: LabelType = "CustomStatus") =>
    postForList<Label>(path`/enterprises/${enterpriseId}/search/labels`, { type, name }),
  searchUserGoalUnit: (enterpriseId: Id, userId: Id, name: string, type: LabelType = "GoalUnit") =>
    postForList<Label>(path`/enterprises/${enterpriseId}/search/labels`, { type, name, user_id: userId }),
  getUserGoalUnit: (enterpriseId: Id, userId: Id, type: LabelType) =>
    getList<Label>(path`/enterprises/${enterpriseId}/users/${userId}/labels/type/${type}`),
};

export const StepClient = {
  getStepListBefore: (channelId: Id, stepId: number, count: number) =>
    getList<Step>(path`/channels/${channelId}/steps/${stepId}/before/${count}`),
  /** Oldest first, which is the order of the checklist. */
  getStepListAfter: (channelId: Id, stepId: number, count: number) =>
    getList<Step>(path`/channels/${channelId}/steps/${stepId}/after/${count}`),
  createStep: (channelId: Id, content: string) => post<Step>(path`/channels/${channelId}/steps`, { content }),
  updateStep: (stepId: number, changes: Partial<Pick<Step, "content" | "status">>) =>
    put<Step>(path`/steps/${stepId}`, changes),
  removeStep: (stepId: number) => del<StatusReply>(path`/steps/${stepId}`),
};

/** Values by field id. */
type FieldValues = Record<string, unknown>;

export const TaskClient = {
  createTask: (body: { task: Partial<Task>; parent_ids: Id[]; enterprise_id: Id }) =>
    post<Task>("/tasks/create", body),
  createTasks: (body: { channels: TemplateNode[]; enterprise_id: Id }) =>
    post<Task[]>("/tasks/creates", body),
  modifyTask: (taskId: Id, changes: FieldValues) => post<StatusReply>(path`/tasks/${taskId}/modify`, changes),
  increaseTaskMultipleValues: (taskId: Id, changes: FieldValues) =>
    post<StatusReply>(path`/tasks/${taskId}/multiple/increase`, changes),
  decreaseTaskMultipleValues: (taskId: Id, changes: FieldValues) =>
    post<StatusReply>(path`/tasks/${taskId}/multiple/decrease`, changes),
  modifyTaskMultipleValues: (taskId: Id, changes: FieldValues) =>
    post<StatusReply>(path`/tasks/${taskId}/multiple/full`, changes),
  deleteTask: (taskId: Id) => del<StatusReply>(path`/tasks/${taskId}`),
  restoreTask: (taskId: Id) => put<StatusReply>(path`/tasks/${taskId}/restore`),
  finishTask: (taskId: Id) => put<StatusReply>(path`/tasks/${taskId}/finish`),
  finishTasks: (body: unknown) => post<StatusReply>("/tasks/finish", body),
  /** `previousIds` contains, for each parent, the sibling before the task; "" puts the task first. */
  addParentTasks: (taskId: Id, parentIds: Id[], previousIds?: ById<Id>) =>
    post<StatusReply>(path`/tasks/${taskId}/parents`, { parent_ids: parentIds, previous_ids: previousIds }),
  removeParentTasks: (taskId: Id, parentIds: Id[]) =>
    del<StatusReply>(path`/tasks/${taskId}/parents`, { parent_ids: parentIds }),
  orderTask: (taskId: Id, id: Id, previousId: Id) =>
    post<StatusReply>(path`/tasks/${taskId}/order`, { id, previous_id: previousId }),
};

export interface TaskListCriteria {
  conditions?: FilterCondition;
  order_by?: { field: string; asc: boolean };
  term?: string;
  start: number;
  count: number;
}

const noPaths: TaskPaths = { tasks: {}, paths: {} };

export const TaskQueryClient = {
  loadTask: (taskId: Id) => get<Task>(path`/tasks/${taskId}`),
  loadTaskTree: (taskId: Id) => get<Task>(path`/tasks/${taskId}/tree`),
  loadTaskPath: async (taskId: Id) => (await get<TaskPaths | null>(path`/tasks/${taskId}/path`)) ?? noPaths,
  loadTasks: (taskIds: Id[]) => postForList<Task>("/tasks", taskIds),
  loadTaskTrees: (taskIds: Id[]) => postForList<Task>("/tasks/tree", taskIds),
  loadTaskPaths: async (taskIds: Id[]) => (await post<TaskPaths | null>("/tasks/path", taskIds)) ?? noPaths,
  loadTaskParents: (taskId: Id) => getList<Task>(path`/tasks/${taskId}/parents`),
  loadTaskCompareTree: (taskId: Id) => get<unknown>(path`/tasks/${taskId}/compare_tree`),
  loadCriteriaTaskList: (enterpriseId: Id, criteria: TaskListCriteria) =>
    postForList<Task>(path`/enterprises/${enterpriseId}/tasks/list`, criteria),
};

type WatchType = "My" | "Team";

export const TaskWatchClient = {
  loadTaskWatches: (type: WatchType) => getList<TaskWatch>(path`/watches/${type}`),
  watchTask: (taskId: Id, type: WatchType) => put<StatusReply>(path`/tasks/${taskId}/watch/${type}`),
  unwatchTask: (taskId: Id, type: WatchType) => del<StatusReply>(path`/tasks/${taskId}/watch/${type}`),
};

export interface TeamCriteria {
  member_ids: Id[];
  role: "Admin" | "Participant";
  begin_at: Ms;
  end_at: Ms;
}

export interface TeamTaskCounts {
  total: number;
  in_progress: number;
  overdue: number;
  finished: number;
  new_create: number;
}

/** An error arrives as an ordinary response here, and a count of 0 may be omitted. */
export type TeamTaskCountsReply = Partial<TeamTaskCounts> | { error: true; message: string };

export const TaskTeamClient = {
  loadTasksStatisticsNumsInTeam: (enterpriseId: Id, criteria: TeamCriteria) =>
    post<TeamTaskCountsReply | null>(path`/enterprises/${enterpriseId}/tasks/team/statistic/nums`, criteria),
  loadTodoTasksByUserIdInTeam: (
    enterpriseId: Id,
    criteria: TeamCriteria & { start: number; count: number; query_type: keyof TeamTaskCounts },
  ) => postForList<Task>(path`/enterprises/${enterpriseId}/tasks/team/table`, criteria),
  loadIntervalRootedTodoTasksInTeam: (enterpriseId: Id, criteria: object) =>
    postForList<Task>(path`/enterprises/${enterpriseId}/tasks/team/gantt`, criteria),
  loadWorkHoursByUserIds: (enterpriseId: Id, criteria: { member_ids: Id[]; from: Ms; to: Ms }) =>
    postForList<TeamWorkHoursRow>(path`/enterprises/${enterpriseId}/tasks/team/work_hours`, criteria),
  /** Loads the member's tasks that end in the given period and have no estimate. */
  loadWorkHoursUnset: (enterpriseId: Id, criteria: { user_id: Id; end_at_from: Ms; end_at_to: Ms }) =>
    post<{ data: { name: string; channelId: Id }[] | null }>(
      path`/enterprises/${enterpriseId}/tasks/team/work_hours/unset`,
      criteria,
    ),
};

/** The enterprise "all" is the public library. */
export const TaskTemplateClient = {
  createTemplate: (template: Partial<TaskTemplate>) => post<TaskTemplate>("/templates", template),
  updateTemplate: (templateId: number, template: Partial<TaskTemplate>) =>
    post<TaskTemplate>(path`/templates/${templateId}`, template),
  getTemplateFiles: (templateId: number) => getList<unknown>(path`/templates/${templateId}/files`),
  getTaskTemplateList: (enterpriseId: Id | "all", before: number, count: number) =>
    getList<TaskTemplate>(path`/enterprises/${enterpriseId}/templates/${before}/before/${count}`),
  searchTaskTemplateList: (enterpriseId: Id | "all", term: string, start: number, count: number) =>
    postForList<TaskTemplate>(path`/enterprises/${enterpriseId}/search/templates`, { term, start, count }),
  deleteTaskTemplate: (templateId: number) => del<StatusReply>(path`/templates/${templateId}`),
  getTaskTemplate: (templateId: number) => get<TaskTemplate>(path`/templates/${templateId}`),
};
