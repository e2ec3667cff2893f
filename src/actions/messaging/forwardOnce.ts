import { toList, toRecord } from "@/common/parse";
import { Types, type ForwardModes } from "@/constants/posts";
import type { Id } from "@/records/common";
import type { Post } from "@/records/messaging";
import { getAllFiles } from "@/store/files/selectors";
import { getAllPosts, getPost } from "@/store/posts/selectors";
import type { RootState } from "@/store/types";

import { createPostsOnce } from "./createPostsOnce";
import { forwardFile, forwardPost } from "./postChanges";

export type ForwardMode = keyof typeof ForwardModes;
export type ForwardKind = "post" | "image" | "file";

interface Forward {
  /** The channel that the posts or files come from. */
  channelId: Id;
  ids: readonly number[];
  kind: ForwardKind;
  mode: ForwardMode;
  targetIds: Id[];
}

/** Forwards posts or files only once, however often the request has to be repeated. */
export function forwardOnce(forward: Forward) {
  const { channelId, kind, mode, targetIds } = forward;
  const ids = [...forward.ids];
  const target = { target_channel_ids: targetIds, mode };
  return createPostsOnce({
    name: JSON.stringify(forward),
    channelId: targetIds[0]!,
    send:
      kind === "post"
        ? forwardPost(channelId, { ...target, post_ids: ids })
        : forwardFile(channelId, { ...target, file_ids: ids }),
    isWritten: (post, state) => isForwardedPost(post, forward, state),
  });
}

/** Whether a post came from this forward. */
function isForwardedPost(
  { type, message, props, file }: Post,
  { ids, kind, mode }: Forward,
  state: RootState,
) {
  if (mode === "Combine") {
    const idOf = (post: unknown) => toRecord(kind === "post" ? post : toRecord(post).file).id;
    return type === Types.CustomCombine && toList(props.posts).map(idOf).join() === ids.join();
  }
  // Only the newest 30 posts are looked at, so the first one of a long forward may be missing. The last one is often a
  // short answer such as "好的", which the user may also have written there. The tenth from the end avoids both.
  const id = ids.at(-10) ?? ids[0]!;
  if (kind !== "post") return !!file && file.name === getFileName(state, id);
  const original = getPost(state, id);
  return type === original?.type && message === original.message;
}

/** Returns the name of a file. A file that was opened from its message may be known only from there. */
const getFileName = (state: RootState, fileId: number) =>
  (
    getAllFiles(state)[fileId] ??
    Object.values(getAllPosts(state)).find((post) => post?.file?.id === fileId)?.file
  )?.name;
