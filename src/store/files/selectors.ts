import { createSelector } from "reselect";

import type { Id } from "@/records/common";

import { getResultFromMapByIds, isSameArray } from "../dataHelpers";
import type { RootState } from "../types";

export const getAllFiles = (state: RootState) => state.entities.files.files;

export const getFileIdsInChannels = (state: RootState) => state.entities.files.fileIdsInChannel;

export const getFileIdsInChannel = (state: RootState, channelId: Id | null | undefined) =>
  channelId ? getFileIdsInChannels(state)[channelId] : null;

export const getImageIdsInChannel = (state: RootState, channelId: Id | null | undefined) =>
  channelId ? state.entities.files.imageIdsInChannel[channelId] : null;

/** The ids of a channel's images, oldest first. */
export const makeGetImageIdsInChannelOrderByReverse = () =>
  createSelector(getImageIdsInChannel, (ids) => (ids ? [...ids].reverse() : null));

export const getFileVersionIds = (state: RootState, fileId: number | null | undefined) =>
  fileId ? state.entities.files.fileVersionIds[fileId] : null;

export const makeGetFileByIds = () =>
  createSelector(
    getAllFiles,
    (_: RootState, ids: number[] | null | undefined) => ids,
    (files, ids) => getResultFromMapByIds(files, ids) ?? [],
    { memoizeOptions: { resultEqualityCheck: isSameArray } },
  );
