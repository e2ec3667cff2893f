import { Client1 } from "@/client/client1";
import type { GoalValue } from "@/client/routes/progress";
import { TaskQueryClient } from "@/client/routes/work";
import type { Result } from "@/common/result";
import { handleTaskTrees } from "@/domain/taskTrees";
import type { Id, Ms } from "@/records/common";
import type { Task, TaskPaths } from "@/records/tasks";
import { receivedChannelRelations } from "@/store/channels/actions";
import { sliceToLists } from "@/store/dataHelpers";
import { getCurrentEnterpriseId } from "@/store/enterprise/selectors";
import {
  receivedGoalValuesInTask,
  receivedTaskList,
  receivedTaskPaths,
  receivedTasks,
} from "@/store/tasks/actions";
import { getAllTasksMemberIds } from "@/store/tasks/members";
import { getTaskById, getTaskPath } from "@/store/tasks/selectors";
import type { GetState, Thunk } from "@/store/types";

import { load, type Loaded } from "../load";
import { loadStaffViewsIfNeed } from "../organisation/staffs";
import { ask, once, request } from "../request";

const PAGE_SIZE = 50;

const storeTasks = (tasks: Task[]) => (tasks.length ? [receivedTaskList(tasks)] : []);

function storeTrees(trees: Task[]) {
  const { tasks, channelRelations } = handleTaskTrees(trees);
  return trees.length ? [receivedTasks(tasks), receivedChannelRelations(channelRelations)] : [];
}

// When `dispatchNow` is false, these functions return the actions that store their data, see `load`.

export const loadTask = (taskId: Id, dispatchNow = true): Thunk<Promise<Loaded<Task>>> =>
  load(
    dispatchNow,
    () => TaskQueryClient.loadTask(taskId),
    (task) => storeTasks(task ? [task] : []),
  );

export const loadTasks = (taskIds: Id[], dispatchNow = true): Thunk<Promise<Loaded<Task[]>>> =>
  load(dispatchNow, () => TaskQueryClient.loadTasks(taskIds), storeTasks);

/** Loads a task with everything below it. */
export const loadTaskTree = (taskId: Id, dispatchNow = true): Thunk<Promise<Loaded<Task>>> =>
  load(
    dispatchNow,
    () => TaskQueryClient.loadTaskTree(taskId),
    (tree) => storeTrees(tree ? [tree] : []),
  );

export const loadTaskTrees = (taskIds: Id[], dispatchNow = true): Thunk<Promise<Loaded<Task[]>>> =>
  load(dispatchNow, () => TaskQueryClient.loadTaskTrees(taskIds), storeTrees);

/** Returns the tasks in the given order. Only the tasks that are missing in the store are requested. */
export const loadTasksIfNeed = (taskIds: Id[]): Thunk<Promise<Result<Task[]>>> =>
  request(async (dispatch, getState) => {
    const missing = taskIds.filter((id) => !getTaskById(getState(), id));
    const loaded: Task[] = [];
    for (const ids of sliceToLists(missing, PAGE_SIZE))
      loaded.push(...(await TaskQueryClient.loadTasks(ids)));
    if (loaded.length) dispatch(receivedTaskList(loaded));
    return taskIds.flatMap((id) => getTaskById(getState(), id) ?? []);
  });

/** Loads the task trees of an interval, and returns them together with the flat records that they contain. */
export const loadIntervalRootedTasks =
  (from: Ms, to: Ms): Thunk<Promise<Result<Task[]> & Partial<ReturnType<typeof handleTaskTrees>>>> =>
  async (dispatch) => {
    const fetch = (getState: GetState) =>
      Client1.loadIntervalRootedTasks(getCurrentEnterpriseId(getState()), from, to);
    const { data: trees, error } = await dispatch(load(true, fetch, storeTrees));
    return error ? { error } : { data: trees, ...handleTaskTrees(trees) };
  };

/** Loads the values that the task's goal has reached over time. They are stored unless `dispatchNow` is false. */
export const loadTaskGoalValues = (
  taskId: Id,
  subId?: Id,
  dispatchNow = true,
): Thunk<Promise<Loaded<GoalValue[]>>> =>
  load(
    dispatchNow,
    (getState) => Client1.loadTaskGoalValues(getCurrentEnterpriseId(getState()), taskId, subId),
    (values) => {
      const byTime = values.map(({ create_at, finished_value }) => [create_at, finished_value]);
      return [receivedGoalValuesInTask({ [taskId]: Object.fromEntries(byTime) })];
    },
  );

// --- Paths and parents of tasks ---

const loadPaths = (taskIds: Id[], fetch: () => Promise<TaskPaths>): Thunk<Promise<Loaded<TaskPaths>>> =>
  load(true, fetch, ({ tasks, paths }) => {
    const ids = [...taskIds, ...Object.keys(paths ?? {})];
    const pathsById = Object.fromEntries(ids.map((id) => [id, paths?.[id] ?? []]));
    return [receivedTasks(tasks), receivedTaskPaths(pathsById)];
  });

/** Loads the paths from the top of the tree to the task, with the tasks on them. */
export const loadTaskPath = (taskId: Id) => loadPaths([taskId], () => TaskQueryClient.loadTaskPath(taskId));

/** Loads the paths of several tasks. */
export const loadTaskPaths = (taskIds: Id[]) =>
  loadPaths(taskIds, () => TaskQueryClient.loadTaskPaths(taskIds));

/** Loads missing paths, repeatedly if needed: an event that moves a task removes its paths, even new ones. */
export const loadTaskPathsIfNeed =
  (taskIds: Id[]): Thunk<Promise<Result<TaskPaths | []>>> =>
  async (dispatch, getState) => {
    let result: Result<TaskPaths | []> = { data: [] };
    for (let tries = 3; tries && !result.error; tries--) {
      const missing = taskIds.filter((id) => !getTaskPath(getState(), id));
      if (!missing.length) break;
      result = await dispatch(once(`task paths/${missing}`, loadTaskPaths(missing)));
    }
    return result;
  };

export const loadTaskParents = (taskId: Id) => ask(() => TaskQueryClient.loadTaskParents(taskId));

/** Loads the tree that the service compares the task with, and returns it unchanged. */
export const loadTaskCompareTree = (taskId: Id) => ask(() => TaskQueryClient.loadTaskCompareTree(taskId));
export const getTaskCompareTree = (taskId: Id) => ask(() => Client1.getTaskCompareTree(taskId));

// --- Members of tasks ---

/** Loads the staff records of all members of these tasks. The tasks themselves must be in the store. */
export const loadTasksMembersIfNeed =
  (tasks: readonly Task[]): Thunk<Promise<{ data: true }>> =>
  async (dispatch, getState) => {
    const memberIds = getAllTasksMemberIds(
      getState(),
      tasks.map(({ id }) => id),
    );
    if (memberIds.length) await dispatch(loadStaffViewsIfNeed(memberIds));
    return { data: true };
  };
