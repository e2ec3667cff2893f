import { getTimestampOfZero } from "@/common/time";
import { ChannelTypes, EnterpriseTypes, StaffTypes, TaskTypes, UserTypes } from "@/constants/actionTypes";
import { DAY } from "@/constants/general";
import type { ById, Id, Ms } from "@/records/common";
import type { FilterCondition } from "@/records/filters";
import type { MemberWorkHours, Task, TaskWatch } from "@/records/tasks";

import type { Action } from "../action";
import { arrToIdProfileRecord, duplicateArray, removeArrayFromArray } from "../dataHelpers";
import { EMPTY, fillChanges, fillRecords } from "../fillRecords";
import {
  changeEntries,
  combineArray,
  combineMaps,
  reduceNextState,
  removeMapByKeys,
  updateProfileMapByMap,
} from "../reducerHelpers";

/** The values that a goal had reached, by time. */
export type GoalValues = Record<string, number>;

/** Whether the watches are the user's own or those of the team. */
export type TaskWatchType = "My" | "Team";

export interface TaskListCriteria {
  /** The filter as the user set it: relative times are not resolved. */
  conditions?: FilterCondition;
  order_by?: { field: string; asc: boolean };
  /** Text that the names of the tasks must contain. */
  term?: string;
  /** Whether the last page is loaded. */
  load_ended?: boolean;
  last_load_at?: Ms;
}

/** The loaded part of a task list. `ids` is missing if only the criteria have been set. */
export interface CriteriaTaskList {
  ids?: Id[];
  criteria: TaskListCriteria;
}

export interface TasksState {
  tasks: ById<Task>;
  goalValuesInTask: ById<GoalValues>;
  workHours: ById<MemberWorkHours>;
  /** Task id → ids of its work hours; no entry until they are loaded. */
  taskWorkHoursIds: ById<number[]>;
  /** By the key of the entrance that shows the list. A list without an entrance has its own key. */
  criteriaTaskLists: ById<CriteriaTaskList>;
  /** Task id → paths to the task, each from the topmost ancestor to the parent; no entry until they are loaded. */
  paths: ById<Id[][]>;
  taskWatchesMap: { [Type in TaskWatchType]?: ById<TaskWatch> };
}

const initialState: TasksState = {
  tasks: {},
  goalValuesInTask: {},
  workHours: {},
  taskWorkHoursIds: {},
  criteriaTaskLists: {},
  paths: {},
  taskWatchesMap: {},
};

export function reducer(state = initialState, action: Action): TasksState {
  const next = (changes: Partial<TasksState>) => reduceNextState({ ...state, ...changes }, state);
  const { tasks, goalValuesInTask, workHours, taskWorkHoursIds, criteriaTaskLists, paths, taskWatchesMap } =
    state;

  switch (action.type) {
    case TaskTypes.RECEIVED_TASKS:
      return next({
        tasks: combineMaps(tasks, dropOutdatedTasks(fillRecords(action.data, EMPTY.task), tasks)),
      });
    case TaskTypes.UPDATED_TASKS:
      return next({
        tasks: updateProfileMapByMap(tasks, fillRecords(action.tasks, EMPTY.task, fillChanges)),
      });
    case TaskTypes.UPDATE_TASK: {
      const { channel_id, ...changes } = action.data;
      return next({ tasks: changeEntries(tasks, [channel_id], (task) => task && changeTask(task, changes)) });
    }
    case TaskTypes.REMOVE_TASK:
      return next({ tasks: removeMapByKeys(tasks, [action.channelId]) });
    case StaffTypes.DELETE_STAFF_BY_USER_ID:
      return next({ tasks: removeAdmins(tasks, action.data.userIds) });
    case ChannelTypes.DELETE_CHANNELS:
      return next({
        tasks: removeMapByKeys(tasks, action.channelIds),
        goalValuesInTask: removeMapByKeys(goalValuesInTask, action.channelIds),
      });
    case ChannelTypes.LEAVE_CHANNEL:
      return next({ tasks: updateProfileMapByMap(tasks, { [action.data.id]: { last_post_id: 0 } }) });
    case ChannelTypes.CLEAR_CHANNEL_DATA:
      return next({ tasks: {}, goalValuesInTask: {} });

    case TaskTypes.RECEIVED_GOAL_VALUES_IN_TASK:
      return next({ goalValuesInTask: combineMaps(goalValuesInTask, action.goalValueMap) });
    case TaskTypes.ADDED_GOAL_VALUES_IN_TASK: {
      const added = action.goalValueMap ?? {};
      return next({
        goalValuesInTask: changeEntries(
          goalValuesInTask,
          Object.keys(added),
          (values, taskId) => values && replaceDays(values, added[taskId] ?? {}),
        ),
      });
    }
    case TaskTypes.REMOVED_GOAL_VALUES_IN_TASK_BY_TASK_ID:
      return next({ goalValuesInTask: removeMapByKeys(goalValuesInTask, [action.channelId]) });
    case TaskTypes.REMOVED_GOAL_VALUES_IN_TASK_BY_TIME_AND_TASK_ID:
      return next({
        goalValuesInTask: changeEntries(
          goalValuesInTask,
          [action.channelId],
          (values) => values && filterTimes(values, (time) => time >= action.createAt),
        ),
      });
    case TaskTypes.RESET_GOAL_VALUES_IN_TASK:
      return next({ goalValuesInTask: {} });

    case TaskTypes.RECEIVED_WORK_HOURS: {
      const { data, task_id } = action;
      return next({
        workHours: combineMaps(workHours, arrToIdProfileRecord(data, getId)),
        taskWorkHoursIds: task_id
          ? { ...taskWorkHoursIds, [task_id]: duplicateArray((data ?? []).map(getId)) }
          : taskWorkHoursIds,
      });
    }
    case TaskTypes.UPDATE_WORK_HOURS: {
      const { data, task_id } = action;
      return next({
        workHours: combineMaps(workHours, arrToIdProfileRecord(data, getId)),
        taskWorkHoursIds: changeEntries(taskWorkHoursIds, task_id ? [task_id] : [], (ids) =>
          combineArray(ids, data?.map(getId)),
        ),
      });
    }
    case TaskTypes.DELETE_WORK_HOURS: {
      const { data, task_id } = action;
      const removedIds = data?.map(getId);
      return next({
        workHours: removeMapByKeys(workHours, removedIds),
        taskWorkHoursIds: changeEntries(taskWorkHoursIds, task_id ? [task_id] : [], (ids) =>
          removeArrayFromArray(ids, removedIds),
        ),
      });
    }

    case TaskTypes.RECEIVED_CRITERIA_TASK_LISTS:
      return next({ criteriaTaskLists: combineMaps(criteriaTaskLists, action.data) });
    case TaskTypes.UPDATED_CRITERIA_TASK_LISTS:
      return next({ criteriaTaskLists: updateProfileMapByMap(criteriaTaskLists, action.data) });
    case TaskTypes.REMOVED_CRITERIA_TASK_LISTS:
      return next({ criteriaTaskLists: removeMapByKeys(criteriaTaskLists, action.data) });
    case TaskTypes.RESET_CRITERIA_TASK_LISTS:
      return next({ criteriaTaskLists: {} });

    case TaskTypes.RECEIVED_TASKS_PATHS:
      return next({ paths: combineMaps(paths, action.data) });
    case TaskTypes.REMOVED_TASK_PATHS:
      return next({ paths: removeMapByKeys(paths, action.data) });

    case TaskTypes.RECEIVED_TASK_WATCHES: {
      const { type, taskWatches } = action.data;
      return next({
        taskWatchesMap: { ...taskWatchesMap, [type]: arrToIdProfileRecord(taskWatches, getId) },
      });
    }
    case TaskTypes.ADDED_TASK_WATCH: {
      const { type, taskWatch } = action.data;
      const watches = { ...taskWatchesMap[type], [taskWatch.id]: taskWatch };
      return next({ taskWatchesMap: { ...taskWatchesMap, [type]: watches } });
    }
    case TaskTypes.REMOVED_TASK_WATCH: {
      const { type, id } = action.data;
      return next({
        taskWatchesMap: changeEntries(taskWatchesMap, [type], (watches) => removeMapByKeys(watches, [id])),
      });
    }

    case EnterpriseTypes.CHECKOUT_ENTERPRISE:
    case UserTypes.LOGOUT_SUCCESS:
      return initialState;
    default:
      return state;
  }
}

const getId = (record: { id: number }) => record.id;

/** Drops received tasks that are older than the stored ones, which an event may have updated in the meantime. */
function dropOutdatedTasks(received: ById<Task>, stored: ById<Task>): ById<Task> {
  const isOutdated = (id: Id) => (stored[id]?.update_at ?? 0) > (received[id]?.update_at ?? Infinity);
  const outdatedIds = Object.keys(received ?? {}).filter(isOutdated);
  return outdatedIds.length ? (removeMapByKeys(received, outdatedIds) as ById<Task>) : received;
}

function changeTask(task: Task, changes: Record<string, unknown>): Task {
  const taskFields = Object.entries(changes).filter(([field]) => field in task);
  const others = Object.entries(changes).filter(([field]) => !(field in task));
  const changed: Task = { ...task, ...Object.fromEntries(taskFields) };
  return { ...changed, props: { ...changed.props, ...Object.fromEntries(others) } };
}

function removeAdmins(tasks: ById<Task>, userIds: Id[]) {
  return changeEntries(tasks, Object.keys(tasks), (task) => {
    const admin_ids = removeArrayFromArray(task?.admin_ids, userIds);
    return task && admin_ids && admin_ids !== task.admin_ids ? { ...task, admin_ids } : task;
  });
}

function filterTimes(values: GoalValues, test: (time: Ms) => boolean): GoalValues {
  const entries = Object.entries(values);
  const rest = entries.filter(([time]) => test(Number(time)));
  return rest.length === entries.length ? values : Object.fromEntries(rest);
}

function replaceDays(values: GoalValues, added: GoalValues): GoalValues {
  const days = Object.keys(added).map((time) => getTimestampOfZero(Number(time)));
  return {
    ...filterTimes(values, (time) => !days.some((day) => time >= day && time <= day + DAY)),
    ...added,
  };
}
