import { isOutcomeUnknown, type Result } from "@/common/result";
import type { Id, Ms } from "@/records/common";
import type { Post } from "@/records/messaging";
import { getPostSummaryById } from "@/store/channels/selectors";
import { getKnownServerTime } from "@/store/general/selectors";
import { getAllPosts } from "@/store/posts/selectors";
import type { RootState, Thunk } from "@/store/types";
import { getCurrentUserId } from "@/store/users/selectors";

import { MAX_CLOCK_SKEW } from "../makeIdempotentCreator";
import { getPostsBefore } from "./postPages";

interface PostCreation<T> {
  /** Identifies the write: the same for the same messages in the same channels. */
  name: string;
  /** A channel in which the written messages appear. */
  channelId: Id;
  send: Thunk<Promise<Result<T>>>;
  /** Whether one of the user's posts was created by this write. */
  isWritten: (post: Post, state: RootState) => boolean;
}

interface Attempt {
  sentAt: Ms;
  known: RootState["entities"]["posts"]["posts"];
  /** The id of the newest post in the channel, whose posts may not be in the store. */
  newestId: number;
}

/** Attempts without a response, by name. The service may have written their messages. */
const unanswered = new Map<string, Attempt>();

/**
 * Lets the service write messages only once, however often the user tries again. After a broken connection, the
 * messages are searched for in the channel. When they are found there, `data` is null.
 */
export const createPostsOnce =
  <T>({ name, channelId, send, isWritten }: PostCreation<T>): Thunk<Promise<Result<T | null>>> =>
  async (dispatch, getState) => {
    const findCreatedPost = async ({ sentAt, known, newestId }: Attempt): Promise<Result<boolean>> => {
      const { data: newest, error } = await dispatch(getPostsBefore(channelId, 0, 30));
      if (error) return { error };
      const state = getState();
      const isFound = newest.some(
        (post) =>
          post.user_id === getCurrentUserId(state) &&
          post.create_at > sentAt - MAX_CLOCK_SKEW &&
          post.id > newestId &&
          !known[post.id] &&
          isWritten(post, state),
      );
      if (isFound) unanswered.delete(name);
      return { data: isFound };
    };

    const previousAttempt = unanswered.get(name);
    const found = previousAttempt && (await findCreatedPost(previousAttempt));
    if (found?.error) return { error: found.error };
    if (found?.data) return { data: null };

    const state = getState();
    const attempt = {
      sentAt: getKnownServerTime(state),
      known: getAllPosts(state),
      newestId: getPostSummaryById(state, channelId)?.last_post?.id ?? 0,
    };
    const result = await dispatch(send);
    if (!isOutcomeUnknown(result)) {
      unanswered.delete(name);
      return result;
    }
    unanswered.set(name, attempt);
    return (await findCreatedPost(attempt)).data ? { data: null } : result;
  };
