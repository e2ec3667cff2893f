import { FileTypes } from "@/constants/actionTypes";
import type { Id } from "@/records/common";
import type { FileInfo } from "@/records/messaging";

/** A deleted version of a file and, if there is one, the older version that replaces it. */
export interface DeletedFile {
  id: number;
  recover_id?: number;
  recover_file?: FileInfo;
}

/** A new version of a file and the ids of the versions that it replaces. */
export interface NewFileVersion {
  id: number;
  file: FileInfo;
  history_ids?: number[];
}

export const receivedFiles = (channelId: Id, files: FileInfo[]) => ({
  type: FileTypes.RECEIVED_FILES,
  data: files,
  channelId,
});

export const removeFiles = (fileIds: number[]) => ({ type: FileTypes.REMOVE_FILES, fileIds });

export const receivedFilesIds = (channelId: Id, fileIds: number[]) => ({
  type: FileTypes.RECEIVED_FILES_IDS,
  data: fileIds,
  channelId,
});

/** `id` is the file's newest version, `ids` are older ones. */
export const receivedFilesHistoryIds = (channelId: Id, id: number, ids: number[]) => ({
  type: FileTypes.RECEIVED_FILES_HISTORY_IDS,
  data: ids,
  channelId,
  id,
});

export const receivedFilesDeleted = (channelId: Id, items: DeletedFile[]) => ({
  type: FileTypes.RECEIVED_FILES_DELETED,
  data: items,
  channelId,
});

export const receivedFilesNormal = (channelId: Id, items: NewFileVersion[]) => ({
  type: FileTypes.RECEIVED_FILES_NORMAL,
  data: items,
  channelId,
});

export const receivedFileRename = (list: { id: number; name: string }[]) => ({
  type: FileTypes.RECEIVED_FILES_RENAME,
  data: list,
});

export const receivedFilePreviewable = (fileId: number, postId: number, previewable: boolean) => ({
  type: FileTypes.RECEIVED_FILE_PREVIEWABLE,
  data: { id: fileId, previewable, postId },
});

export const removeFileIdsInChannel = (channelIds: Id[]) => ({
  type: FileTypes.REMOVE_FILE_IDS_IN_CHANNEL,
  ids: channelIds,
});

export const receivedImages = (channelId: Id, files: FileInfo[]) => ({
  type: FileTypes.RECEIVED_IMAGES,
  data: files,
  channelId,
});

export const deleteImages = (channelId: Id, fileIds: number[]) => ({
  type: FileTypes.DELETE_IMAGES,
  data: fileIds,
  channelId,
});

type Creators = typeof import("./actions");

export type FilesAction = ReturnType<Creators[keyof Creators]>;
