import { createSelector } from "reselect";

import { constructChannelTree } from "@/domain/relations";
import { constructCompletedChannelTree } from "@/domain/taskTrees";
import type { Id } from "@/records/common";

import { getChannelRelations } from "../channels/selectors";
import { getResultFromMapByFunc, getResultFromMapByIds, pickByIds } from "../dataHelpers";
import { stableListOptions } from "../stableListOptions";
import type { RootState } from "../types";
import type { TaskWatchType } from "./reducer";

type Ids = readonly Id[] | null | undefined;

const slice = (state: RootState) => state.entities.tasks;
const idsArgument = (_: RootState, ids: Ids) => ids;

export const getAllTasks = (state: RootState) => slice(state).tasks;
export const getTaskById = (state: RootState, taskId: Id) => getAllTasks(state)[taskId];

/** The stored tasks among the given ones, in the order of the ids. */
export const makeGetTasksByIds = () =>
  createSelector(
    getAllTasks,
    idsArgument,
    (tasks, ids) => getResultFromMapByIds(tasks, ids) ?? [],
    stableListOptions,
  );

/** The stored tasks among the given ones, by id. */
export const makeGetTaskMap = () =>
  createSelector(getAllTasks, idsArgument, (tasks, ids) => ids && pickByIds(tasks, ids));

/** The stored tasks and the ids of the missing ones; null if no ids are given. */
export const makeGetTasksAndNotInByIds = () =>
  createSelector(getAllTasks, idsArgument, (tasks, ids) => {
    const stored = getResultFromMapByIds(tasks, ids);
    return stored && ids && { tasks: stored, taskIdsNotInStore: ids.filter((id) => !tasks[id]) };
  });

export const getTasksAndNotInByIds = makeGetTasksAndNotInByIds();

/** The participants of the given tasks. A person who participates in several tasks is listed several times. */
export const makeGetTasksParticipantIds = () =>
  createSelector(
    getAllTasks,
    idsArgument,
    (tasks, ids) => getResultFromMapByFunc(tasks, ids, (task) => task.participant_ids ?? [])?.flat() ?? [],
    stableListOptions,
  );

/** The task with all stored tasks below it, nested; null if the task itself is missing. */
export const makeGetTaskTreeById = () =>
  createSelector(
    getAllTasks,
    getChannelRelations,
    (_: RootState, taskId: Id) => taskId,
    (tasks, relations, taskId) => constructChannelTree(taskId, relations, tasks),
  );

/** The trees of the stored tasks among the given ones; null if no ids are given. */
export const makeGetTaskTreeByIds = () =>
  createSelector(
    getAllTasks,
    getChannelRelations,
    idsArgument,
    (tasks, relations, ids) => ids?.flatMap((id) => constructChannelTree(id, relations, tasks) ?? []) ?? null,
  );

/** The task with all tasks below it, nested; null while any of them is missing. */
export const makeGetCompletedTaskTreeById = () =>
  createSelector(
    getAllTasks,
    getChannelRelations,
    (_: RootState, taskId: Id) => taskId,
    (tasks, relations, taskId) => constructCompletedChannelTree(taskId, relations, tasks),
  );

/** The values that the task's goal had reached, by time; undefined until they are loaded. */
export const getGoalValuesInTaskById = (state: RootState, taskId: Id) =>
  slice(state).goalValuesInTask[taskId];

/** The planned and the spent hours of members, a row for each member and task. */
export const getWorkHours = (state: RootState) => slice(state).workHours;

export const getWorkHoursIdsByTaskId = (state: RootState, taskId: Id | null | undefined) =>
  taskId ? slice(state).taskWorkHoursIds[taskId] : null;

export const getWorkHoursByIds = createSelector(
  getWorkHours,
  (_: RootState, ids: readonly number[] | null | undefined) => ids,
  getResultFromMapByIds,
  stableListOptions,
);

/** The work hours of a task; null until they are loaded. */
export const getWorkHoursByTaskId = createSelector(
  getWorkHours,
  getWorkHoursIdsByTaskId,
  getResultFromMapByIds,
  stableListOptions,
);

/** The loaded lists of tasks, by their keys. */
export const getCriteriaTaskLists = (state: RootState) => slice(state).criteriaTaskLists;
export const getCriteriaTaskList = (state: RootState, key: string) => getCriteriaTaskLists(state)[key];

/** The watches by id; undefined until they are loaded. */
export const getTaskWatches = (state: RootState, type: TaskWatchType) => slice(state).taskWatchesMap[type];

/** The ids of the watched tasks, latest watch first; null until they are loaded. */
export const makeGetTaskWatchTaskIds = () =>
  createSelector(
    getTaskWatches,
    (watches) =>
      watches
        ? Object.values(watches)
            .flatMap((watch) => watch ?? [])
            .sort((one, other) => other.id - one.id)
            .map((watch) => watch.channel_id)
        : null,
    stableListOptions,
  );

/** The ids of the watched tasks, as one set that all rows of a list share. */
const getWatchedTaskIds = createSelector(
  getTaskWatches,
  (watches = {}) => new Set(Object.values(watches).map((watch) => watch?.channel_id)),
);

export const makeIsTaskWatched = () => (state: RootState, type: TaskWatchType, taskId: Id) =>
  getWatchedTaskIds(state, type).has(taskId);

/** The paths to a task, each from the topmost ancestor to the parent; undefined until they are loaded. */
export const getAllTaskPaths = (state: RootState) => slice(state).paths;
export const getTaskPath = (state: RootState, taskId: Id) => getAllTaskPaths(state)[taskId];

/** The tasks on each path to a task; null until the paths are loaded. */
export const makeGetTaskPathData = () =>
  createSelector(
    getAllTasks,
    getTaskPath,
    (tasks, paths) => paths?.map((path) => getResultFromMapByIds(tasks, path) ?? []) ?? null,
  );

/** The parents of a task; null until the paths to the task are loaded. */
export const makeGetTaskParentsFromPath = () =>
  createSelector(
    getAllTasks,
    getTaskPath,
    (tasks, paths) => paths?.flatMap((path) => tasks[path.at(-1) ?? ""] ?? []) ?? null,
  );

/** The names along the first path to a task; empty for a task at the top. */
export const getAncestorNames = (state: RootState, taskId: Id, separator = "，") =>
  (getResultFromMapByIds(getAllTasks(state), getTaskPath(state, taskId)?.[0]) ?? [])
    .map(({ name }) => name)
    .join(separator);

/** The names of a task's parents; empty for a task at the top. */
export function getParentNames(state: RootState, taskId: Id) {
  const parentIds = new Set(getTaskPath(state, taskId)?.map((path) => path.at(-1)!));
  return (getResultFromMapByIds(getAllTasks(state), [...parentIds]) ?? []).map(({ name }) => name).join("、");
}
