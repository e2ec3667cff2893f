import { createSelector } from "reselect";
import type { Id } from "@/records/common";
import { keepSameList } from "../keepSameList";
import type { RootState } from "../types";
import type { TaskWatchType } from "./reducer";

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
