import { toList, toRecord } from "@/common/parse";
import { Types, type ForwardModes } from "@/constants/posts";
import type { Id, Ms } from "@/records/common";
import type { Post } from "@/records/messaging";
import { getPostSummaryById } from "@/store/channels/selectors";
import { getAllFiles } from "@/store/files/selectors";
import { getReachedTime } from "@/store/general/selectors";
import { getAllPosts, getPost } from "@/store/posts/selectors";
import type { RootState, Thunk } from "@/store/types";
import { getCurrentUserId } from "@/store/users/selectors";

import { CLOCK_DIFFERENCE } from "../makeCreation";
import { forwardFile, forwardPost } from "./postChanges";
import { getPostsBefore } from "./postPages";

export type ForwardMode = keyof typeof ForwardModes;
export type ForwardKind = "post" | "image" | "file";

interface Forward {
  /** Where the posts or files are from. */
  channelId: Id;
  ids: readonly number[];
  kind: ForwardKind;
  mode: ForwardMode;
}

interface Attempt {
  targetIds: readonly Id[];
  sentAt: Ms;
  known: RootState["entities"]["posts"]["posts"];
  /** Of the first target, whose messages the store may not hold. */
  newestId: number;
}

/**
 * Forwards posts or files once, however often it has to be tried: when the connection breaks off, the service may have
 * done it although no answer came. True when they have arrived.
 */
export function makeForward(forward: Forward) {
  const { channelId, kind, mode } = forward;
  const ids = [...forward.ids];
  let unanswered: Attempt | undefined;

  const send = (targetIds: Id[]) => {
    const to = { target_channel_ids: targetIds, mode };
    return kind === "post"
      ? forwardPost(channelId, { ...to, post_ids: ids })
      : forwardFile(channelId, { ...to, file_ids: ids });
  };

  const hasArrived =
    ({ targetIds, sentAt, known, newestId }: Attempt): Thunk<Promise<boolean>> =>
    async (dispatch, getState) => {
      const { data: newest } = await dispatch(getPostsBefore(targetIds[0]!, 0, 30));
      const userId = getCurrentUserId(getState());
      return !!newest?.some(
        (post) =>
          post.user_id === userId &&
          post.create_at > sentAt - CLOCK_DIFFERENCE &&
          post.id > newestId &&
          !known[post.id] &&
          isCopy(post, forward, getState()),
      );
    };

  return (targetIds: Id[]): Thunk<Promise<boolean>> =>
    async (dispatch, getState) => {
      const isRepeated = unanswered?.targetIds.join() === targetIds.join();
      if (unanswered && isRepeated && (await dispatch(hasArrived(unanswered)))) return true;
      const state = getState();
      const attempt = {
        targetIds,
        sentAt: getReachedTime(state),
        known: getAllPosts(state),
        newestId: getPostSummaryById(state, targetIds[0]!)?.last_post?.id ?? 0,
      };
      const { error } = await dispatch(send(targetIds));
      unanswered = error && !error.status_code ? attempt : undefined;
      return !error || (!!unanswered && dispatch(hasArrived(unanswered)));
    };
}

/** Whether a post came from this forward. */
function isCopy({ type, message, props, file }: Post, { ids, kind, mode }: Forward, state: RootState) {
  if (mode === "Combine") {
    const idOf = (post: unknown) => toRecord(kind === "post" ? post : toRecord(post).file).id;
    return type === Types.CustomCombine && toList(props.posts).map(idOf).join() === ids.join();
  }
  if (kind !== "post") return !!file && file.name === getFileName(state, ids[0]!);
  const original = getPost(state, ids[0]!);
  return type === original?.type && message === original.message;
}

/** A file that was opened from its message may be known from there alone. */
const getFileName = (state: RootState, fileId: number) =>
  (
    getAllFiles(state)[fileId] ??
    Object.values(getAllPosts(state)).find((post) => post?.file?.id === fileId)?.file
  )?.name;
