import { createSelector } from "reselect";

import { constructCompletedChannelTree } from "@/domain/taskTrees";
import type { Id } from "@/records/common";

import { getChannelRelations } from "../channels/selectors";
import { getResultFromMapByIds } from "../dataHelpers";
import { keepSameList } from "../keepSameList";
import type { RootState } from "../types";
import type { TaskWatchType } from "./reducer";

const getTasks = (state: RootState) => state.entities.tasks.tasks;

export const getTaskById = (state: RootState, taskId: Id) => getTasks(state)[taskId];

/** Those that are there, in the order of the ids. */
export const makeGetTasksByIds = () =>
  createSelector(
    getTasks,
    (_: RootState, ids: readonly Id[] | null | undefined) => ids,
    (tasks, ids) => getResultFromMapByIds(tasks, ids) ?? [],
    keepSameList,
  );

/** The task with all that lies below it, nested; null while any part of it is missing. */
export const makeGetCompletedTaskTreeById = () =>
  createSelector(
    getTasks,
    getChannelRelations,
    (_: RootState, taskId: Id) => taskId,
    (tasks, relations, taskId) => constructCompletedChannelTree(taskId, relations, tasks),
  );

/** A loaded list of tasks, by its key. */
export const getCriteriaTaskList = (state: RootState, key: string) =>
  state.entities.tasks.criteriaTaskLists[key];

/** By watch id; undefined until they are loaded. */
export const getTaskWatches = (state: RootState, type: TaskWatchType) =>
  state.entities.tasks.taskWatchesMap[type];

/** The watched tasks, the latest first; null until they are loaded. */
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
    keepSameList,
  );

/** One set for all rows of a list. */
const getWatchedTaskIds = createSelector(
  getTaskWatches,
  (watches = {}) => new Set(Object.values(watches).map((watch) => watch?.channel_id)),
);

export const makeIsTaskWatched = () => (state: RootState, type: TaskWatchType, taskId: Id) =>
  getWatchedTaskIds(state, type).has(taskId);

/** The ways to a task, each from the topmost ancestor to the parent; undefined until they are loaded. */
export const getTaskPath = (state: RootState, taskId: Id) => state.entities.tasks.paths[taskId];

/** The names along the first way to a task; empty for a task at the top. */
export const getAncestorNames = (state: RootState, taskId: Id, separator = "，") =>
  (getResultFromMapByIds(state.entities.tasks.tasks, getTaskPath(state, taskId)?.[0]) ?? [])
    .map(({ name }) => name)
    .join(separator);

/** The names of the tasks directly above a task; empty for a task at the top. */
export function getParentNames(state: RootState, taskId: Id) {
  const parentIds = new Set(getTaskPath(state, taskId)?.map((path) => path.at(-1)!));
  return (getResultFromMapByIds(state.entities.tasks.tasks, [...parentIds]) ?? [])
    .map(({ name }) => name)
    .join("、");
}
