import { createSelector } from "reselect";

import type { Id } from "@/records/common";

import { pickByIds } from "../dataHelpers";
import { getEnterpriseIds } from "../enterprise/selectors";
import type { RootState } from "../types";
import type { PendingPostGroup } from "./types";

export const getAllPosts = (state: RootState) => state.entities.posts.posts;

export const getPost = (state: RootState, postId: number) => getAllPosts(state)[postId];

/** The posts by id; null if none of them is stored. */
export const makeGetPosts = () =>
  createSelector(
    getAllPosts,
    (_: RootState, postIds: readonly number[]) => postIds,
    (allPosts, postIds) => {
      const posts = pickByIds(allPosts, postIds);
      return Object.keys(posts).length ? posts : null;
    },
  );

export const getCurrentFocusedPostId = (state: RootState) => state.entities.posts.currentFocusedPostId;

export const getRecentPostsChunkInChannel = (state: RootState, channelId: Id) =>
  state.entities.posts.postsInChannel[channelId]?.find((block) => block.recent);

export const getPostsChunkAroundPost = (state: RootState, postId: number, channelId: Id) =>
  state.entities.posts.postsInChannel[channelId]?.find((block) => block.order.includes(postId));

export const getFlaggedIdsInChannel = (state: RootState, channelId: Id) =>
  state.entities.posts.flaggedIdsInChannel[channelId];

export const getEnterprisePostSummaries = (state: RootState) => state.entities.posts.enterprisePostSummaries;

export const getGroupPendingIds = (state: RootState) => state.entities.posts.groupPendingIds;

/** The pending posts of a group, oldest first: the text, then the files in the order in which they were chosen. */
export const getGroupPosts = (state: RootState, { pending_ids }: PendingPostGroup) =>
  pending_ids.flatMap((id) => getPost(state, id) ?? []).reverse();

/**
 * The unsent posts. A group may have none left: if the response to a post was lost, the event of this post removes the
 * pending post, but not the group.
 */
export const getUnsentPosts = (state: RootState) =>
  getGroupPendingIds(state).flatMap((group) => getGroupPosts(state, group));

export const getEnterpriseUnreadCountById = (state: RootState, enterpriseId: Id) =>
  getEnterprisePostSummaries(state)[enterpriseId]?.unread_count ?? 0;

/** The unread count over all enterprises of the user. */
export const getTotalEnterpriseUnreadCount = (state: RootState) =>
  getEnterpriseIds(state).reduce((total, id) => total + getEnterpriseUnreadCountById(state, id), 0);
