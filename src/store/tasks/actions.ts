import type { ChannelTypes } from "@/constants/actionTypes";
import { TaskTypes } from "@/constants/actionTypes";
import type { ById, Id } from "@/records/common";
import type { MemberWorkHours, Task, TaskWatch } from "@/records/tasks";

import { arrToIdProfileRecord } from "../dataHelpers";
import type { CriteriaTaskList, GoalValues, TaskWatchType } from "./reducer";

export const receivedTasks = (data: ById<Task>) => ({ type: TaskTypes.RECEIVED_TASKS, data });

export const receivedTaskList = (tasks: Task[]) => receivedTasks(arrToIdProfileRecord(tasks, ({ id }) => id));

export const updatedTasks = (tasks: ById<Partial<Task>>) => ({ type: TaskTypes.UPDATED_TASKS, tasks });

/** `channel_id` is the id of the task. Fields that the task's record does not have are stored in its `props`. */
export const updateTask = (data: { channel_id: Id; [field: string]: unknown }) => ({
  type: TaskTypes.UPDATE_TASK,
  data,
});

export const receivedGoalValuesInTask = (goalValueMap: ById<GoalValues>) => ({
  type: TaskTypes.RECEIVED_GOAL_VALUES_IN_TASK,
  goalValueMap,
});

/** Adds values and removes all existing values of the same days. */
export const addedGoalValuesInTask = (goalValueMap: ById<GoalValues>) => ({
  type: TaskTypes.ADDED_GOAL_VALUES_IN_TASK,
  goalValueMap,
});

export const removedGoalValuesInTaskByTask = (channelId: Id) => ({
  type: TaskTypes.REMOVED_GOAL_VALUES_IN_TASK_BY_TASK_ID,
  channelId,
});

/** Removes the task's values from before `createAt`. */
export const removedGoalValuesInTaskByTimeAndTask = (createAt: number, channelId: Id) => ({
  type: TaskTypes.REMOVED_GOAL_VALUES_IN_TASK_BY_TIME_AND_TASK_ID,
  channelId,
  createAt,
});

export const resetGoalValuesInTask = () => ({ type: TaskTypes.RESET_GOAL_VALUES_IN_TASK });

export const receivedTaskWorkHoursIds = (task_id: Id | undefined, data: MemberWorkHours[]) => ({
  type: TaskTypes.RECEIVED_WORK_HOURS,
  data,
  task_id,
});

export const updateTaskWorkHoursIds = (task_id: Id | undefined, data: MemberWorkHours[]) => ({
  type: TaskTypes.UPDATE_WORK_HOURS,
  data,
  task_id,
});

export const deleteTaskWorkHoursIds = (task_id: Id | undefined, data: Pick<MemberWorkHours, "id">[]) => ({
  type: TaskTypes.DELETE_WORK_HOURS,
  data,
  task_id,
});

export const receivedWorkHours = (data: MemberWorkHours[]) => receivedTaskWorkHoursIds(undefined, data);

export const updateWorkHours = (data: MemberWorkHours[]) => updateTaskWorkHoursIds(undefined, data);

export const deleteWorkHours = (data: Pick<MemberWorkHours, "id">[]) =>
  deleteTaskWorkHoursIds(undefined, data);

export const receivedCriteriaTaskLists = (data: ById<CriteriaTaskList>) => ({
  type: TaskTypes.RECEIVED_CRITERIA_TASK_LISTS,
  data,
});

export const updatedCriteriaTaskLists = (data: ById<Partial<CriteriaTaskList>>) => ({
  type: TaskTypes.UPDATED_CRITERIA_TASK_LISTS,
  data,
});

export const removedCriteriaTaskLists = (data: string[]) => ({
  type: TaskTypes.REMOVED_CRITERIA_TASK_LISTS,
  data,
});

export const resetCriteriaTaskLists = () => ({ type: TaskTypes.RESET_CRITERIA_TASK_LISTS });

export const receivedTaskPaths = (data: ById<Id[][]>) => ({ type: TaskTypes.RECEIVED_TASKS_PATHS, data });

export const removedTaskPaths = (data: Id[]) => ({ type: TaskTypes.REMOVED_TASK_PATHS, data });

export const receivedTaskWatches = (type: TaskWatchType, taskWatches: TaskWatch[]) => ({
  type: TaskTypes.RECEIVED_TASK_WATCHES,
  data: { type, taskWatches },
});

export const addedTaskWatch = (type: TaskWatchType, taskWatch: TaskWatch) => ({
  type: TaskTypes.ADDED_TASK_WATCH,
  data: { type, taskWatch },
});

export const removedTaskWatch = (type: TaskWatchType, id: number) => ({
  type: TaskTypes.REMOVED_TASK_WATCH,
  data: { type, id },
});

type Creators = typeof import("./actions");

export type TasksAction =
  | ReturnType<Creators[keyof Creators]>
  | { type: typeof TaskTypes.REMOVE_TASK; channelId: Id }
  | { type: typeof ChannelTypes.CLEAR_CHANNEL_DATA };
