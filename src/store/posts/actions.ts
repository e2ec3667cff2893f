import { PostTypes } from "@/constants/actionTypes";
import type { Id } from "@/records/common";
import type { EnterprisePostSummary } from "@/records/messaging";

import type { PendingPostGroup, StoredPost } from "./types";

/** `userId` is the signed-in user for posts from the service, and empty for posts that this device has created. */
export const receivedPosts = (posts: StoredPost[], userId: Id | "") => ({
  type: PostTypes.RECEIVED_POSTS,
  data: posts,
  userId,
});

/** The pages of ids are newest first. */
export const receivedPostIds = (channelId: Id, ids: number[], recent: boolean, oldest: boolean) => ({
  type: PostTypes.RECEIVED_POST_IDS,
  channelId,
  data: ids,
  recent,
  oldest,
});

export const receivedPostIdsBefore = (
  channelId: Id,
  ids: number[],
  beforeId: number,
  recent: boolean,
  oldest: boolean,
) => ({ type: PostTypes.RECEIVED_POST_IDS_BEFORE, channelId, data: ids, beforeId, recent, oldest });

export const receivedPostIdsAfter = (
  channelId: Id,
  ids: number[],
  afterId: number,
  recent: boolean,
  oldest: boolean,
) => ({ type: PostTypes.RECEIVED_POST_IDS_AFTER, channelId, data: ids, afterId, recent, oldest });

export const ephemeralPostIds = (channelId: Id, ids: number[]) => ({
  type: PostTypes.EPHEMERAL_POST_IDS,
  channelId,
  data: ids,
});

export const postDeleted = (channelId: Id, postId: number) => ({
  type: PostTypes.POST_DELETED,
  channelId,
  data: postId,
});

export const removePosts = (postIds: number[]) => ({ type: PostTypes.REMOVE_POSTS, ids: postIds });

export const removePostsInChannel = (channelIds: Id[]) => ({
  type: PostTypes.REMOVE_POSTS_IN_CHANNEL,
  ids: channelIds,
});

/** The user recalled the post. */
export const postRecall = (postId: number) => ({ type: PostTypes.POST_RECALL, data: postId });

/** Someone recalled the post. */
export const receivedPostRecall = ({ postId, channelId }: { postId: number; channelId: Id }) => ({
  type: PostTypes.RECEIVED_POST_RECALL,
  data: postId,
  channelId,
});

export const receivedPostUpdate = (post: Partial<StoredPost> & { id: number }) => ({
  type: PostTypes.RECEIVED_POST_UPDATE,
  data: post,
});

export const updatePosts = (posts: Record<string, Partial<StoredPost> | undefined>) => ({
  type: PostTypes.UPDATE_POSTS,
  data: { posts },
});

export const postRead = (channelId: Id, postIds: number[]) => ({
  type: PostTypes.POST_READ,
  channelId,
  data: postIds,
});

export const receivedPostRead = (channelId: Id, postId: number) => ({
  type: PostTypes.RECEIVED_POST_READ,
  channelId,
  data: postId,
});

export const postFlagged = (channelId: Id, postId: number) => ({
  type: PostTypes.POST_FLAGGED,
  channelId,
  data: postId,
});

export const postFlaggedCancel = (channelId: Id, postId: number) => ({
  type: PostTypes.POST_FLAGGED_CANCEL,
  channelId,
  data: postId,
});

export const receivedPostsFlagged = (channelId: Id, postIds: number[], flagged: boolean) => ({
  type: PostTypes.RECEIVED_POSTS_FLAGGED,
  channelId,
  data: { postIds, flagged },
});

export const flaggedPostIds = (channelId: Id, postIds: number[]) => ({
  type: PostTypes.FLAGGED_POST_IDS,
  channelId,
  data: postIds,
});

export const removeFlaggedIdsInChannel = (channelIds: Id[]) => ({
  type: PostTypes.REMOVE_FLAGGED_IDS_IN_CHANNEL,
  ids: channelIds,
});

export const enterprisePostSummaries = (summaries: EnterprisePostSummary[]) => ({
  type: PostTypes.ENTERPRISE_POST_SUMMARIES,
  data: summaries,
});

/** Pass 0 to clear the focused post. */
export const receivedFocusedPost = (postId: number) => ({
  type: PostTypes.RECEIVED_FOCUSED_POST,
  data: postId,
});

export const receivedGroupPendingIds = (group: PendingPostGroup) => ({
  type: PostTypes.RECEIVED_GROUP_PENDING_IDS,
  data: group,
});

export const removeGroupPendingIds = (groupId: string) => ({
  type: PostTypes.REMOVE_GROUP_PENDING_IDS,
  data: groupId,
});

export const updateGroupPendingIds = (fields: Partial<PendingPostGroup> & { id: string }) => ({
  type: PostTypes.UPDATE_GROUP_PENDING_IDS,
  data: fields,
});

type Creators = typeof import("./actions");

export type PostsAction = ReturnType<Creators[keyof Creators]>;
