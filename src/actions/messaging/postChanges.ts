import { Client1 } from "@/client/client1";
import type { CreatePostBody } from "@/client/routes/posts";
import { PostTypes } from "@/constants/actionTypes";
import type { Id } from "@/records/common";
import type { Action } from "@/store/action";
import { batchActions } from "@/store/batchActions";
import * as actions from "@/store/posts/actions";
import { getPost } from "@/store/posts/selectors";
import { getCurrentUserId } from "@/store/users/selectors";

import { runInOrder, retryIfUnanswered, request } from "../request";

/** Sends a group of posts. The created posts replace the pending ones; sending them again creates no duplicates. */
export const createPostImmediately = (channelId: Id, body: CreatePostBody) =>
  request(async (dispatch, getState) => {
    dispatch({ type: PostTypes.CREATE_POST_REQUEST });
    const posts = await Client1.createPost(channelId, body);
    // When the response is late, the list may already have loaded these posts, with an unread count that is newer.
    const newPosts = posts.map((post) =>
      getPost(getState(), post.id) ? { ...post, unread_count: undefined } : post,
    );
    dispatch(
      batchActions([
        { type: PostTypes.CREATE_POST_SUCCESS },
        actions.receivedPosts(newPosts, getCurrentUserId(getState())),
      ]),
    );
    return posts;
  }, getCurrentUserId);

// Owned by the user, because a forward counts as sent even when the enterprise is switched before the response.

export const forwardPost = (channelId: Id, forward: Parameters<typeof Client1.forwardPost>[1]) =>
  request(() => Client1.forwardPost(channelId, forward), getCurrentUserId);

export const forwardFile = (channelId: Id, forward: Parameters<typeof Client1.forwardFile>[1]) =>
  request(() => Client1.forwardFile(channelId, forward), getCurrentUserId);

export const recallPost = (postId: number) =>
  retryIfUnanswered(
    request(async (dispatch) => {
      dispatch({ type: PostTypes.EDIT_POST_REQUEST });
      const done = await Client1.recallPost(postId);
      dispatch(batchActions([{ type: PostTypes.EDIT_POST_SUCCESS }, actions.postRecall(postId)]));
      return done;
    }),
  );

const changeFlag = (postId: number, send: typeof Client1.flaggedPost, changed: Action) =>
  runInOrder(
    `flagged/${postId}`,
    retryIfUnanswered(
      request(async (dispatch) => {
        const done = await send(postId);
        dispatch(changed);
        return done;
      }),
    ),
  );

export const flaggedPost = (channelId: Id, postId: number) =>
  changeFlag(postId, Client1.flaggedPost, actions.postFlagged(channelId, postId));

export const cancelFlaggedPost = (channelId: Id, postId: number) =>
  changeFlag(postId, Client1.cancelFlaggedPost, actions.postFlaggedCancel(channelId, postId));
