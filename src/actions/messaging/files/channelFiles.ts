import { FileClient } from "@/client/routes/messaging";
import { FileTypes } from "@/constants/actionTypes";
import type { Id } from "@/records/common";
import type { FileInfo } from "@/records/messaging";
import { batchActions } from "@/store/batchActions";
import * as actions from "@/store/files/actions";
import type { Thunk } from "@/store/types";

import { load } from "../../load";
import { ask, change, removal, request } from "../../request";

/** The stored files of channels. Events from the service update the store after a file is renamed or deleted. */

const idsOf = (files: FileInfo[]) => files.map(({ id }) => id);

/** In this and the following functions, an id of 0 requests the newest page. */
export const getFilesInChannel = (channelId: Id, beforeId: number, count: number) =>
  request(async (dispatch) => {
    const files = await FileClient.getFilesInChannel(channelId, beforeId, count);
    dispatch(
      batchActions([
        actions.receivedFiles(channelId, files),
        actions.receivedFilesIds(channelId, idsOf(files)),
      ]),
    );
    return files;
  });

export const getHistoryFilesInChannel = (channelId: Id, fileId: number, version: number, count: number) =>
  request(async (dispatch) => {
    const files = await FileClient.getHistoryFilesInChannel(channelId, fileId, version, count);
    // The records must be stored first, because the reducer sorts the ids by the versions in them.
    dispatch(actions.receivedFiles(channelId, files));
    dispatch(actions.receivedFilesHistoryIds(channelId, fileId, idsOf(files)));
    return files;
  });

export const getFilesByIds = (channelId: Id, fileIds: number[], dispatchNow = true) =>
  load(
    dispatchNow,
    () => FileClient.getFilesByIds(channelId, fileIds),
    (files) => (files.length ? [actions.receivedFiles(channelId, files)] : []),
  );

export const getImagesInChannel = (channelId: Id, beforeId: number, count: number) =>
  request(async (dispatch) => {
    const images = await FileClient.getImagesInChannel(channelId, beforeId, count);
    if (images.length) dispatch(actions.receivedImages(channelId, images));
    return images;
  });

/** Loads the pictures before and after a picture; on each side, the nearest one comes first. */
export const getImagesNearby = (channelId: Id, imageId: number, before: number, after: number) =>
  ask(() => FileClient.getImagesNearby(channelId, imageId, before, after));

export const getImagesBefore = (channelId: Id, imageId: number, count: number) =>
  ask(() => FileClient.getImagesBefore(channelId, imageId, count));

export const getImagesAfter = (channelId: Id, imageId: number, count: number) =>
  ask(() => FileClient.getImagesAfter(channelId, imageId, count));

export const deleteFile = (fileId: number) => removal(() => FileClient.deleteFile(fileId));

export const renameFile = (fileId: number, name: string) =>
  change(`files/${fileId}`, () => FileClient.renameFile(fileId, name));

/** Removes pictures from the channel's list on this device only. */
export const deleteImages =
  (channelId: Id, imageIds: number[]): Thunk<void> =>
  (dispatch) => {
    if (imageIds.length) dispatch(actions.deleteImages(channelId, imageIds));
  };

export const uploadFile = (form: FormData, boundary?: string) =>
  request(async (dispatch) => {
    dispatch({ type: FileTypes.UPLOAD_FILES_REQUEST, data: {} });
    const reply = await FileClient.uploadFile(form, boundary);
    dispatch(batchActions([{ type: FileTypes.UPLOAD_FILES_SUCCESS }]));
    return reply;
  });
