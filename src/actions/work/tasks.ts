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

// Those with `dispatchNow` can join a larger change of the store, see `load`.

export const loadTask = (taskId: Id, dispatchNow = true): Thunk<Promise<Loaded<Task>>> =>
  load(
    dispatchNow,
    () => TaskQueryClient.loadTask(taskId),
    (task) => storeTasks(task ? [task] : []),
  );

export const loadTasks = (taskIds: Id[], dispatchNow = true): Thunk<Promise<Loaded<Task[]>>> =>
  load(dispatchNow, () => TaskQueryClient.loadTasks(taskIds), storeTasks);

/** The task with all that lies below it. */
export const loadTaskTree = (taskId: Id, dispatchNow = true): Thunk<Promise<Loaded<Task>>> =>
  load(
    dispatchNow,
    () => TaskQueryClient.loadTaskTree(taskId),
    (tree) => storeTrees(tree ? [tree] : []),
  );

export const loadTaskTrees = (taskIds: Id[], dispatchNow = true): Thunk<Promise<Loaded<Task[]>>> =>
  load(dispatchNow, () => TaskQueryClient.loadTaskTrees(taskIds), storeTrees);

/** The tasks in the order asked for; those that the store has are not asked for again. */
export const loadTasksIfNeed = (taskIds: Id[]): Thunk<Promise<Result<Task[]>>> =>
  request(async (dispatch, getState) => {
    const missing = taskIds.filter((id) => !getTaskById(getState(), id));
    const loaded: Task[] = [];
    for (const ids of sliceToLists(missing, PAGE_SIZE))
      loaded.push(...(await TaskQueryClient.loadTasks(ids)));
    if (loaded.length) dispatch(receivedTaskList(loaded));
    return taskIds.flatMap((id) => getTaskById(getState(), id) ?? []);
  });

/** The trees of an interval, and what they were taken apart into. */
export const loadIntervalRootedTasks =
  (from: Ms, to: Ms): Thunk<Promise<Result<Task[]> & Partial<ReturnType<typeof handleTaskTrees>>>> =>
  async (dispatch) => {
    const fetch = (getState: GetState) =>
      Client1.loadIntervalRootedTasks(getCurrentEnterpriseId(getState()), from, to);
    const { data: trees, error } = await dispatch(load(true, fetch, storeTrees));
    return error ? { error } : { data: trees, ...handleTaskTrees(trees) };
  };

/** What the task's goal had reached. `subId` narrows it down; nothing is stored without `dispatchNow`. */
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

// --- Where tasks stand ---

const loadPaths = (taskIds: Id[], fetch: () => Promise<TaskPaths>): Thunk<Promise<Loaded<TaskPaths>>> =>
  load(true, fetch, ({ tasks, paths }) => {
    const ids = [...taskIds, ...Object.keys(paths ?? {})];
    const known = Object.fromEntries(ids.map((id) => [id, paths?.[id] ?? []]));
    return [receivedTasks(tasks), receivedTaskPaths(known)];
  });

/** The ways from the top to the task, with the tasks on them. */
export const loadTaskPath = (taskId: Id) => loadPaths([taskId], () => TaskQueryClient.loadTaskPath(taskId));

/** The same for several tasks. */
export const loadTaskPaths = (taskIds: Id[]) =>
  loadPaths(taskIds, () => TaskQueryClient.loadTaskPaths(taskIds));

/** Of those that the store lacks. An event that moves a task takes its ways away, also those that have just come. */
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

/** What the service compares the task with; it passes through as it comes. */
export const loadTaskCompareTree = (taskId: Id) => ask(() => TaskQueryClient.loadTaskCompareTree(taskId));
export const getTaskCompareTree = (taskId: Id) => ask(() => Client1.getTaskCompareTree(taskId));

// --- Who belongs to them ---

/** The staff records of all members of these tasks, which the store has already. */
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
