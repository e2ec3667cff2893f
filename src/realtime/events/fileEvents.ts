import { getFilesByIds } from "@/actions/messaging/files/channelFiles";
import { WebsocketEvents } from "@/constants/domain";
import type { Id } from "@/records/common";
import type { Action } from "@/store/action";
import { batchActions } from "@/store/batchActions";
import {
  receivedFilePreviewable,
  receivedFileRename,
  receivedFiles,
  receivedFilesDeleted,
  receivedFilesNormal,
  type DeletedFile,
  type NewFileVersion,
} from "@/store/files/actions";
import { getAllFiles, getFileIdsInChannel, getFileVersionIds } from "@/store/files/selectors";
import { updatePosts } from "@/store/posts/actions";
import { getAllPosts } from "@/store/posts/selectors";
import type { Thunk } from "@/store/types";

import type { EventFamily, WebsocketMessage } from "../eventFamily";

interface FilesDeleted {
  channel_id: Id;
  files_deleted?: DeletedFile[] | null;
}

const handleFilesDeleted =
  ({ data: { channel_id, files_deleted } }: WebsocketMessage<FilesDeleted>): Thunk<Promise<void>> =>
  async (dispatch, getState) => {
    if (!files_deleted) return;
    const files = getAllFiles(getState());
    const recovered = files_deleted.flatMap(({ recover_id, recover_file }) =>
      recover_id && recover_file && !files[recover_id] ? [recover_file] : [],
    );
    const changes: Action[] = [receivedFilesDeleted(channel_id, files_deleted)];
    // A version takes its place by its record.
    if (recovered.length) changes.unshift(receivedFiles(channel_id, recovered));
    dispatch(batchActions(changes));
  };

interface FilesNormal {
  channel_id: Id;
  files_normal?: NewFileVersion[] | null;
}

/** A channel whose files were never listed has nothing to keep up: its page loads them when it opens. */
const handleFilesNormal =
  ({ data: { channel_id, files_normal } }: WebsocketMessage<FilesNormal>): Thunk<Promise<void>> =>
  async (dispatch, getState) => {
    const state = getState();
    if (!getFileIdsInChannel(state, channel_id) || !files_normal) return;
    const missing = files_normal
      .map(({ history_ids }) => history_ids ?? [])
      .filter((ids) => ids.some((id) => getFileVersionIds(state, id)))
      .flat()
      .filter((id) => !getAllFiles(state)[id]);
    // Without them the new version still stands in the list.
    if (missing.length) await dispatch(getFilesByIds(channel_id, missing));
    // The company may have been left meanwhile, and its lists with it.
    if (!getFileIdsInChannel(getState(), channel_id)) return;
    dispatch(
      batchActions([
        receivedFiles(
          channel_id,
          files_normal.flatMap(({ file }) => file ?? []),
        ),
        receivedFilesNormal(channel_id, files_normal),
      ]),
    );
  };

interface FileRename {
  id: number;
  name: string;
  old_name: string;
  channel_id: Id;
}

/** In a channel a name stands for one file: all its versions and all posts with that name follow. */
const handleFileRename =
  ({ data: { id, name, old_name, channel_id } }: WebsocketMessage<FileRename>): Thunk<Promise<void>> =>
  async (dispatch, getState) => {
    const state = getState();
    const changes: Action[] = [];
    if (getAllFiles(state)[id]) {
      const versions = new Set([id, ...(getFileVersionIds(state, id) ?? [])]);
      changes.push(receivedFileRename([...versions].map((version) => ({ id: version, name }))));
    }
    const renamed = Object.values(getAllPosts(state)).flatMap((post) =>
      post?.channel_id === channel_id && post.file?.name === old_name
        ? [[post.id, { ...post, file: { ...post.file, name } }] as const]
        : [],
    );
    if (renamed.length) changes.push(updatePosts(Object.fromEntries(renamed)));
    dispatch(batchActions(changes));
  };

interface FilePreviewable {
  id: number;
  post_id: number;
  previewable: boolean;
}

const handleFilePreviewable =
  ({ data: { id, post_id, previewable } }: WebsocketMessage<FilePreviewable>): Thunk<Promise<void>> =>
  async (dispatch) => {
    dispatch(receivedFilePreviewable(id, post_id, previewable));
  };

export const fileEvents: EventFamily = {
  [WebsocketEvents.FILES_DELETED]: { handle: handleFilesDeleted },
  [WebsocketEvents.FILES_NORMAL]: { handle: handleFilesNormal },
  [WebsocketEvents.FILE_RENAME]: { handle: handleFileRename },
  [WebsocketEvents.FILE_PREVIEWABLE]: { handle: handleFilePreviewable },
};
