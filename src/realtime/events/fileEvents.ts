import { getFilesByIds } from "@/actions/messaging/files/channelFiles";
import { request } from "@/actions/request";
import { WebsocketEvents } from "@/constants/domain";
import type { Id } from "@/records/common";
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
import type { FileUploadData } from "@/store/posts/types";
import type { RootState } from "@/store/types";

import type { EventFamily, SyncEventResult, WebsocketMessage } from "../eventFamily";
import { changes } from "../eventFamily";

/** Updates the matching files in the posts of a channel. */
const updateFilesOfPosts = (
  state: RootState,
  channelId: Id,
  isMatch: (file: FileUploadData) => boolean,
  newValues: Partial<FileUploadData>,
) =>
  updatePosts(
    Object.fromEntries(
      Object.values(getAllPosts(state)).flatMap((post) =>
        post?.channel_id === channelId && post.file && isMatch(post.file)
          ? [[post.id, { file: { ...post.file, ...newValues } }]]
          : [],
      ),
    ),
  );

interface FilesDeleted {
  channel_id: Id;
  files_deleted?: DeletedFile[];
}

function handleFilesDeleted(
  { data: { channel_id, files_deleted } }: WebsocketMessage<FilesDeleted>,
  state: RootState,
): SyncEventResult {
  if (!files_deleted) return {};
  // A stored record of an older version can have the name from before the file was renamed.
  const recovered = files_deleted.flatMap(({ recover_file }) => recover_file ?? []);
  const deletedIds = new Set(files_deleted.map(({ id }) => id));
  return {
    actions: [
      // The versions of a file are sorted by their records, so the recovered one is stored first.
      receivedFiles(channel_id, recovered),
      receivedFilesDeleted(channel_id, files_deleted),
      updateFilesOfPosts(state, channel_id, ({ id }) => deletedIds.has(id), { status: "Deleted" }),
    ],
  };
}

interface FilesNormal {
  channel_id: Id;
  files_normal?: NewFileVersion[];
}

/** Ignores channels whose files were never loaded: their page loads them when it opens. */
const changeFilesNormal = (
  { data: { channel_id, files_normal } }: WebsocketMessage<FilesNormal>,
  state: RootState,
): SyncEventResult => ({
  actions:
    getFileIdsInChannel(state, channel_id) && files_normal
      ? [
          receivedFiles(
            channel_id,
            files_normal.flatMap(({ file }) => file ?? []),
          ),
          receivedFilesNormal(channel_id, files_normal),
        ]
      : [],
});

const handleFilesNormal = (message: WebsocketMessage<FilesNormal>) =>
  request(async (dispatch, getState) => {
    const { channel_id, files_normal } = message.data;
    const state = getState();
    if (!getFileIdsInChannel(state, channel_id) || !files_normal) return;
    const missing = files_normal
      .map(({ history_ids }) => history_ids ?? [])
      .filter((ids) => ids.some((id) => getFileVersionIds(state, id)))
      .flat()
      .filter((id) => !getAllFiles(state)[id]);
    // If this request fails, the new version is still added to the list.
    if (missing.length) await dispatch(getFilesByIds(channel_id, missing));
    dispatch(batchActions(changeFilesNormal(message, getState()).actions ?? []));
  });

interface FileRename {
  id: number;
  name: string;
  old_name: string;
  channel_id: Id;
}

/** Within a channel a name identifies a file, so all its versions and all posts with the old name are renamed. */
function handleFileRename(
  { data: { id, name, old_name, channel_id } }: WebsocketMessage<FileRename>,
  state: RootState,
): SyncEventResult {
  const versions = getAllFiles(state)[id] ? new Set([id, ...(getFileVersionIds(state, id) ?? [])]) : [];
  return {
    actions: [
      receivedFileRename([...versions].map((version) => ({ id: version, name }))),
      updateFilesOfPosts(state, channel_id, (file) => file.name === old_name, { name }),
    ],
  };
}

interface FilePreviewable {
  id: number;
  post_id: number;
  previewable: boolean;
}

export const fileEvents: EventFamily = {
  [WebsocketEvents.FILES_DELETED]: changes(handleFilesDeleted),
  [WebsocketEvents.FILES_NORMAL]: { ...changes(changeFilesNormal), handle: handleFilesNormal },
  [WebsocketEvents.FILE_RENAME]: changes(handleFileRename),
  [WebsocketEvents.FILE_PREVIEWABLE]: changes<FilePreviewable>(({ data: { id, post_id, previewable } }) => ({
    actions: [receivedFilePreviewable(id, post_id, previewable)],
  })),
};
