import { createSelector } from "reselect";

import type { Id } from "@/records/common";

import { getResultFromMapByIds } from "../dataHelpers";
import { keepSameList } from "../keepSameList";
import type { RootState } from "../types";
import type { TaskWatchType } from "./reducer";

export const getTaskById = (state: RootState, taskId: Id) => state.entities.tasks.tasks[taskId];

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

export const makeIsTaskWatched = () =>
  createSelector(
    getTaskWatches,
    (_: RootState, _type: TaskWatchType, taskId: Id) => taskId,
    (watches = {}, taskId) => Object.values(watches).some((watch) => watch?.channel_id === taskId),
  );

/** The ways to a task, each from the topmost ancestor to the parent; undefined until they are loaded. */
export const getTaskPath = (state: RootState, taskId: Id) => state.entities.tasks.paths[taskId];

/** The names along the first way to a task; empty for a task at the top. */
export const getAncestorNames = (state: RootState, taskId: Id) =>
  (getResultFromMapByIds(state.entities.tasks.tasks, getTaskPath(state, taskId)?.[0]) ?? [])
    .map(({ name }) => name)
    .join("，");

/** The names of the tasks directly above a task; empty for a task at the top. */
export function getParentNames(state: RootState, taskId: Id) {
  const parentIds = new Set(getTaskPath(state, taskId)?.map((path) => path.at(-1)!));
  return (getResultFromMapByIds(state.entities.tasks.tasks, [...parentIds]) ?? [])
    .map(({ name }) => name)
    .join("、");
}
