import { ChannelTypes, EnterpriseTypes, FileTypes, GeneralTypes, UserTypes } from "@/constants/actionTypes";
import { Files } from "@/constants/domain";
import type { ById, Id } from "@/records/common";
import type { FileInfo } from "@/records/messaging";

import type { Action } from "../action";
import {
  arrToIdProfileRecord,
  duplicateArray,
  getNextProfilesByCheckFunc,
  removeArrayFromArray,
} from "../dataHelpers";
import { EMPTY, fillRecords } from "../fillRecords";
import { addNewestFirst } from "../newestFirst";
import {
  changeEntries,
  combineArray,
  combineMaps,
  reduceNextState,
  removeMapByKeys,
  updateProfileMapByMap,
} from "../reducerHelpers";
import type { DeletedFile, NewFileVersion } from "./actions";

export interface FilesState {
  files: ById<FileInfo>;
  /** Current versions only, newest first. */
  fileIdsInChannel: ById<number[]>;
  /** Id of a file's newest version → ids of all its versions, newest first. */
  fileVersionIds: ById<number[]>;
  /** Newest first. */
  imageIdsInChannel: ById<number[]>;
}

const initialState: FilesState = {
  files: {},
  fileIdsInChannel: {},
  fileVersionIds: {},
  imageIdsInChannel: {},
};

export function reducer(state = initialState, action: Action): FilesState {
  const next = (changes: Partial<FilesState>) => reduceNextState({ ...state, ...changes }, state);
  const { files, fileIdsInChannel, fileVersionIds, imageIdsInChannel } = state;

  switch (action.type) {
    case FileTypes.RECEIVED_FILES:
      return next({ files: receiveFiles(files, action.data) });
    case FileTypes.RECEIVED_IMAGES: {
      const ids = (action.data ?? []).map((file) => file.id);
      return next({
        files: receiveFiles(files, action.data),
        imageIdsInChannel:
          ids.length && action.channelId
            ? changeEntries(imageIdsInChannel, [action.channelId], (list = []) => addNewestFirst(list, ids))
            : imageIdsInChannel,
      });
    }
    case FileTypes.DELETE_IMAGES:
      return next({
        imageIdsInChannel: changeEntries(imageIdsInChannel, [action.channelId], (list) =>
          removeArrayFromArray(list, action.data),
        ),
      });
    case FileTypes.RECEIVED_FILES_IDS:
      return next({
        fileIdsInChannel: changeEntries(fileIdsInChannel, [action.channelId], (list = []) =>
          addNewestFirst(list, action.data),
        ),
      });
    case FileTypes.RECEIVED_FILES_HISTORY_IDS: {
      const known = fileVersionIds[action.id];
      const ids = combineArray(known?.length ? known : [action.id], action.data);
      return next({ fileVersionIds: { ...fileVersionIds, [action.id]: sortByVersion(ids, files) } });
    }

    case FileTypes.RECEIVED_FILES_DELETED:
      return next(deleteFiles(state, action.channelId, action.data ?? []));
    case FileTypes.RECEIVED_FILES_NORMAL:
      return next(replaceVersions(state, action.channelId, action.data ?? []));
    case FileTypes.RECEIVED_FILES_RENAME: {
      const names = action.data.map(({ id, name }) => ({ id, name }));
      return next({
        files: updateProfileMapByMap(
          files,
          arrToIdProfileRecord(names, (file) => file.id),
        ),
      });
    }
    case FileTypes.RECEIVED_FILE_PREVIEWABLE: {
      const { id, previewable } = action.data;
      return next({ files: updateProfileMapByMap(files, { [id]: { previewable } }) });
    }

    case FileTypes.REMOVE_FILES:
      return next({ files: removeMapByKeys(files, action.fileIds) });
    case FileTypes.REMOVE_FILE_IDS_IN_CHANNEL:
      return next({ fileIdsInChannel: removeMapByKeys(fileIdsInChannel, action.ids) });
    case ChannelTypes.DELETE_CHANNELS: {
      const { channelIds, deletedChannelIdMap } = action;
      const { nextProfiles = files, deletedProfileIds } = getNextProfilesByCheckFunc(
        files,
        (file) => !!deletedChannelIdMap[file.channel_id],
      );
      return next({
        files: nextProfiles,
        fileIdsInChannel: removeMapByKeys(fileIdsInChannel, channelIds),
        fileVersionIds: removeMapByKeys(fileVersionIds, deletedProfileIds),
        imageIdsInChannel: removeMapByKeys(imageIdsInChannel, channelIds),
      });
    }
    case ChannelTypes.LEAVE_CHANNEL:
    case GeneralTypes.CLEAR_VISITOR_DATA: {
      const { id } = action.data;
      const rest = removeMapByKeys(files, fileIdsInChannel[id]);
      return next({
        files: rest,
        fileIdsInChannel: removeMapByKeys(fileIdsInChannel, [id]),
        fileVersionIds: removeMapByKeys(
          fileVersionIds,
          Object.keys(fileVersionIds).filter((fileId) => !rest[fileId]),
        ),
      });
    }

    case EnterpriseTypes.CHECKOUT_ENTERPRISE:
    case UserTypes.LOGOUT_SUCCESS:
      return initialState;
    default:
      return state;
  }
}

const receiveFiles = (files: ById<FileInfo>, received: FileInfo[]) =>
  combineMaps(
    files,
    fillRecords(
      arrToIdProfileRecord(received, (file) => file.id),
      EMPTY.file,
    ),
  );

const sortByVersion = (ids: number[], files: ById<FileInfo>) => {
  const versionOf = (id: number) => files[id]?.version ?? 0;
  return [...ids].sort((a, b) => versionOf(b) - versionOf(a));
};

/** Moves a file's versions from their previous keys to the id of the newest version. */
function moveVersions(
  lists: ById<number[]>,
  keys: (number | string)[],
  ids: number[],
  files: ById<FileInfo>,
) {
  const sorted = sortByVersion(ids, files);
  const others = removeMapByKeys(lists, keys);
  return sorted.length ? { ...others, [sorted[0]!]: sorted } : others;
}

/** Removes versions. If an item names an older version, that becomes the current one. */
function deleteFiles(state: FilesState, channelId: Id, items: DeletedFile[]): Partial<FilesState> {
  const deletedIds = items.map((item) => item.id);
  const recoveredIds = items.flatMap((item) => item.recover_id || []);
  const files = setStatus(removeMapByKeys(state.files, deletedIds), recoveredIds, Files.FileStatus.NORMAL);

  let { fileVersionIds } = state;
  for (const id of deletedIds) {
    for (const [key, ids] of Object.entries(fileVersionIds)) {
      if (!ids?.includes(id)) continue;
      fileVersionIds = moveVersions(fileVersionIds, [key], removeArrayFromArray(ids, [id]), files);
    }
  }

  const fileIdsInChannel = changeEntries(state.fileIdsInChannel, [channelId], (list) =>
    list?.length ? addNewestFirst(removeArrayFromArray(list, deletedIds), recoveredIds) : list,
  );
  const imageIdsInChannel = changeEntries(state.imageIdsInChannel, [channelId], (list) =>
    removeArrayFromArray(list, deletedIds),
  );
  return { files, fileIdsInChannel, fileVersionIds, imageIdsInChannel };
}

/** Replaces versions by newer ones, whose records must already be stored. */
function replaceVersions(state: FilesState, channelId: Id, items: NewFileVersion[]): Partial<FilesState> {
  const historyIds = items.flatMap((item) => item.history_ids ?? []);
  const files = setStatus(state.files, historyIds, Files.FileStatus.HISTORY);

  let { fileVersionIds } = state;
  for (const { id, history_ids = [] } of items) {
    const keys = history_ids.filter((historyId) => fileVersionIds[historyId]);
    if (!keys.length) continue;
    const known = keys.flatMap((key) => fileVersionIds[key] ?? []);
    fileVersionIds = moveVersions(
      fileVersionIds,
      keys,
      duplicateArray([id, ...history_ids, ...known]),
      files,
    );
  }

  const fileIdsInChannel = changeEntries(
    state.fileIdsInChannel,
    [channelId],
    (list) =>
      list &&
      addNewestFirst(
        removeArrayFromArray(list, historyIds),
        items.map((item) => item.id),
      ),
  );
  return { files, fileIdsInChannel, fileVersionIds };
}

function setStatus(files: ById<FileInfo>, ids: number[], status: FileInfo["status"]) {
  const changed = ids.filter((id) => files[id] && files[id].status !== status);
  return updateProfileMapByMap(files, Object.fromEntries(changed.map((id) => [id, { status }])));
}
