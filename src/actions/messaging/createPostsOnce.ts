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

interface Writing<T> {
  /** The same for the same messages in the same channels. */
  name: string;
  /** Where they can be seen afterwards. */
  channelId: Id;
  send: Thunk<Promise<Result<T>>>;
  /** Whether one of the user's posts came from it. */
  isWritten: (post: Post, state: RootState) => boolean;
}

interface Attempt {
  sentAt: Ms;
  known: RootState["entities"]["posts"]["posts"];
  /** Of the channel, whose messages the store may not hold. */
  newestId: number;
}

/** What may have been written although no answer came, by name. */
const unanswered = new Map<string, Attempt>();

/**
 * Has the service write messages that its answer doesn't name, once, however often the user has to try it: they are
 * looked for when the connection broke off. Found that way, they give no data.
 */
export const createPostsOnce =
  <T>({ name, channelId, send, isWritten }: Writing<T>): Thunk<Promise<Result<T | null>>> =>
  async (dispatch, getState) => {
    const find = async ({ sentAt, known, newestId }: Attempt): Promise<Result<boolean>> => {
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

    const former = unanswered.get(name);
    const found = former && (await find(former));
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
    return (await find(attempt)).data ? { data: null } : result;
  };
