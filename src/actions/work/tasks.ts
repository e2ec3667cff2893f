import { TaskQueryClient } from "@/client/routes/work";
import type { Result } from "@/common/result";
import { handleTaskTrees } from "@/domain/taskTrees";
import type { Id } from "@/records/common";
import type { Task, TaskPaths } from "@/records/tasks";
import { receivedChannelRelations } from "@/store/channels/actions";
import { getCollaborationDataMetas } from "@/store/data_metas/selectors";
import { combineArrays, sliceToLists } from "@/store/dataHelpers";
import { receivedTaskList, receivedTaskPaths, receivedTasks } from "@/store/tasks/actions";
import { listTaskMembers } from "@/store/tasks/rules";
import { getTaskById, getTaskPath } from "@/store/tasks/selectors";
import type { Thunk } from "@/store/types";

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

// --- Where tasks stand ---

/** The ways from the top to these tasks, with the tasks on them. */
export const loadTaskPaths = (taskIds: Id[]): Thunk<Promise<Loaded<TaskPaths>>> =>
  load(
    true,
    () => TaskQueryClient.loadTaskPaths(taskIds),
    ({ tasks, paths }) => {
      const known = Object.fromEntries(taskIds.map((id) => [id, paths?.[id] ?? []]));
      return [receivedTasks(tasks), receivedTaskPaths(known)];
    },
  );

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

// --- Who belongs to them ---

/** The staff records of all members of these tasks. */
export const loadTasksMembersIfNeed =
  (tasks: readonly Task[]): Thunk<Promise<{ data: true }>> =>
  async (dispatch, getState) => {
    const dataMetas = getCollaborationDataMetas(getState());
    const memberIds = combineArrays(...tasks.map((task) => listTaskMembers(task, dataMetas?.[task.type])));
    if (memberIds.length) await dispatch(loadStaffViewsIfNeed(memberIds));
    return { data: true };
  };
