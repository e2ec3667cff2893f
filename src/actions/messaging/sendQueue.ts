import type { CreatePostBody } from "@/client/routes/posts";
import { endsWithin } from "@/common/endsWithin";
import { isPermanentError } from "@/common/result";
import { Files } from "@/constants/domain";
import { MINUTE, SECOND } from "@/constants/general";
import { Status } from "@/constants/posts";
import { hasExhaustedRetries } from "@/domain/posts";
import { onAppStateChange } from "@/platform/appState";
import { PICKER_CACHE_PATHS, deleteFile, listFolder } from "@/platform/files";
import type { Action } from "@/store/action";
import { batchActions } from "@/store/batchActions";
import {
  postDeleted,
  receivedPostUpdate,
  removeGroupPendingIds,
  updateGroupPendingIds,
} from "@/store/posts/actions";
import { getGroupPendingIds, getGroupPosts, getPost, getUnsentPosts } from "@/store/posts/selectors";
import type { PendingPostGroup, StoredPost } from "@/store/posts/types";
import type { RootState, Thunk } from "@/store/types";
import { getCurrentUserId } from "@/store/users/selectors";

import { once, request } from "../request";
import { createPostImmediately } from "./postChanges";
import type { FilePost } from "./uploads";
import { uploadPostFile } from "./uploads";

const { ToSend, SendFail } = Files.FileStatus;

const isWaiting = (post: StoredPost) => post.status === Status.INIT;
const hasUnsentFile = (post: StoredPost): post is FilePost => post.file?.status === ToSend;

/** How long a group waits for the files of the group before it. On a slow connection, uploads may take far longer. */
const MAX_UPLOAD_WAIT = 10 * SECOND;

/** Groups whose files are still being uploaded while later groups are sent. */
const delayedGroups = new Map<string, Promise<void>>();

/** Returns the first group that can be sent now. A group with a failed post waits for the user. */
const getReadyGroup = (state: RootState) =>
  getGroupPendingIds(state).find((group) => {
    if (delayedGroups.has(group.id)) return false;
    const posts = getGroupPosts(state, group);
    return (
      !posts.length ||
      (posts.some(isWaiting) && posts.every((post) => isWaiting(post) || hasExhaustedRetries(post)))
    );
  });

const sendReadyGroups = () =>
  once(
    "sendReadyGroups",
    request(async (dispatch, getState) => {
      for (let group = getReadyGroup(getState()); group; group = getReadyGroup(getState())) {
        const { id } = group;
        const uploads = dispatch(uploadFiles(group));
        const sending = dispatch(sendGroup(group, uploads));
        if (await endsWithin(MAX_UPLOAD_WAIT, uploads)) await sending;
        else {
          const delayedSending = sending.finally(() => delayedGroups.delete(id));
          delayedGroups.set(id, delayedSending);
        }
      }
    }, getCurrentUserId),
    getCurrentUserId,
  );

/**
 * Sends the waiting groups one after another, including those added in the meantime, and resolves when none is in
 * flight. The queue belongs to the user, so switching enterprises doesn't stop it.
 */
export const sendGroupPosts = (): Thunk<Promise<void>> => async (dispatch, getState) => {
  for (;;) {
    const { error } = await dispatch(sendReadyGroups());
    const pendingGroups = getGroupPendingIds(getState()).flatMap(({ id }) => delayedGroups.get(id) ?? []);
    if (error || !pendingGroups.length) return;
    await Promise.all(pendingGroups);
  }
};

const sentCopies = new Map<number, string>();

/** Returns the local copy of a file that was just sent from this device. */
export const getSentCopy = (fileId: number) => sentCopies.get(fileId);

const uploadFiles =
  (group: PendingPostGroup): Thunk<Promise<void>> =>
  async (dispatch, getState) => {
    const uploads = getGroupPosts(getState(), group).filter(isWaiting).filter(hasUnsentFile);
    await Promise.all(uploads.map((post) => dispatch(uploadPostFile(post))));
  };

const sendGroup =
  (group: PendingPostGroup, uploads: Promise<void>): Thunk<Promise<void>> =>
  async (dispatch, getState) => {
    await uploads;

    // Meanwhile the user may have deleted posts, or signed out.
    const posts = getGroupPosts(getState(), group).filter((post) => isWaiting(post) && !hasUnsentFile(post));
    const [first] = posts;
    posts.forEach(({ file }) => file?.local_path && sentCopies.set(file.id, file.local_path));
    if (first) {
      const { error } = await dispatch(createPostImmediately(first.channel_id, toBody(posts)));
      if (error) {
        const refusals = isPermanentError(error) ? 1 : 0;
        const failed = posts.map(({ id, retry = 0 }) =>
          receivedPostUpdate({ id, status: Status.SEND_FAIL, retry: retry + refusals }),
        );
        dispatch(batchActions(failed));
        return;
      }
    }
    const sent = posts.map(({ id }) => id);
    posts.filter(({ file }) => file).forEach(deleteLocalCopyLater);
    dispatch(filterGroup(group, (id) => !sent.includes(id) && !!getPost(getState(), id)));
  };

function toBody(posts: StoredPost[]): CreatePostBody {
  const text = posts.find(({ file }) => !file);
  const fileIds = posts.flatMap(({ file }) => file?.id ?? []);
  return {
    pending_ids: posts.map(({ id }) => id),
    ...(text && { message: text.message, mention_ids: text.mention_ids }),
    ...(fileIds.length && { file_ids: fileIds }),
  };
}

// --- Retrying and deleting posts that failed ---

/** Marks all failed posts that can be retried as waiting; `sendGroupPosts` sends them. */
export const retryGroupPosts = (): Thunk<void> => (dispatch, getState) => {
  const failed = getUnsentPosts(getState()).filter(
    (post) => post.status === Status.SEND_FAIL && !hasExhaustedRetries(post),
  );
  const changes = failed.map(({ id, file }) =>
    receivedPostUpdate({
      id,
      status: Status.INIT,
      // A file that had arrived is not uploaded again.
      ...(file?.status === SendFail && { file: { ...file, status: ToSend } }),
    }),
  );
  if (changes.length) dispatch(batchActions(changes));
};

/** Deletes the local copy of a file that nothing shows anymore. */
const deleteLocalCopy = ({ file }: StoredPost) => {
  if (!file?.local_path) return;
  sentCopies.delete(file.id);
  void deleteFile(file.local_path).catch(() => {});
};

/**
 * Deletes the local copies of picked files that will never be sent, such as videos that are too large. A file that is
 * being picked or edited has a copy, too, so this may only run when no picker or editor can be open.
 */
export const deleteOrphanedCopies = (): Thunk<Promise<void>> => async (_dispatch, getState) => {
  const unsentPaths = getUnsentPosts(getState())
    .map(({ file }) => file?.local_path)
    .join();
  for (const { uri, name } of (await Promise.all(PICKER_CACHE_PATHS.map(listFolder))).flat()) {
    // Compared without the extension, which may be percent-encoded in a URI.
    if (!unsentPaths.includes(name.split(".")[0]!)) await deleteFile(uri);
  }
};

/** How long the local copy is kept: by then the picture from the service has replaced it, even on a slow connection. */
const MAX_LOAD_TIME = MINUTE;

/** Deletes the local copy later, or when the app moves to the background, because it may not come back. */
function deleteLocalCopyLater(post: StoredPost) {
  const release = () => {
    clearTimeout(timer);
    unsubscribe();
    deleteLocalCopy(post);
  };
  const timer = setTimeout(release, MAX_LOAD_TIME);
  const unsubscribe = onAppStateChange((state) => {
    if (state === "background") release();
  });
}

/** Deletes a post that has not reached the service. */
export const deletePendingPosts =
  (postId: number): Thunk<void> =>
  (dispatch, getState) => {
    const post = getPost(getState(), postId);
    if (!post) return;
    const changes: Action[] = [postDeleted(post.channel_id, postId)];
    const group = getGroupPendingIds(getState()).find(({ pending_ids }) => pending_ids.includes(postId));
    if (group) changes.push(filterGroup(group, (id) => id !== postId));
    dispatch(batchActions(changes));
    deleteLocalCopy(post);
  };

/** Keeps the posts of a group for which `shouldKeep` returns true, and removes a group without any. */
function filterGroup({ id, pending_ids }: PendingPostGroup, shouldKeep: (postId: number) => boolean) {
  const remainingIds = pending_ids.filter(shouldKeep);
  return remainingIds.length
    ? updateGroupPendingIds({ id, pending_ids: remainingIds })
    : removeGroupPendingIds(id);
}
