import type { Id } from "@/records/common";
import type { ChannelPostSummary, EnterprisePostSummary, Post } from "@/records/messaging";

import { path } from "../path";
import type { StatusReply } from "../requests";
import { del, get, getList, post, postForList, put } from "../requests";

/** `pending_ids` begins with the id for the text, followed by one for each file. */
export interface CreatePostBody {
  pending_ids: number[];
  message?: string;
  mention_ids?: Id[];
  file_ids?: number[];
}

/** "Each" copies the items one by one, "Combine" puts them all into one message. */
type ForwardMode = "Each" | "Combine";

/** Pages before a post contain older posts, newest first; id 0 requests the newest posts. */
export const postRoutes = {
  createPost: (channelId: Id, group: CreatePostBody) =>
    postForList<Post>(path`/channels/${channelId}/posts`, group),
  forwardPost: (
    channelId: Id,
    forward: { target_channel_ids: Id[]; post_ids: number[]; mode: ForwardMode },
  ) => post<StatusReply>(path`/channels/${channelId}/posts/forward`, forward),
  forwardFile: (
    channelId: Id,
    forward: { target_channel_ids: Id[]; file_ids: number[]; mode: ForwardMode },
  ) => post<StatusReply>(path`/channels/${channelId}/files/forward`, forward),
  /** `before` begins with the post itself. */
  getPostsNearby: (channelId: Id, postId: number, beforeCount: number, afterCount: number) =>
    get<{ before?: Post[]; after?: Post[] }>(
      path`/channels/${channelId}/posts/${postId}/before/${beforeCount}/after/${afterCount}`,
    ),
  getPostsBefore: (channelId: Id, postId: number, count: number) =>
    getList<Post>(path`/channels/${channelId}/posts/${postId}/before/${count}`),
  getPostsAfter: (channelId: Id, postId: number, count: number) =>
    getList<Post>(path`/channels/${channelId}/posts/${postId}/after/${count}`),
  recallPost: (postId: number) => put<StatusReply>(path`/posts/${postId}/recall`),
  getFlaggedPostsInChannel: (channelId: Id, postId: number, count: number) =>
    getList<Post>(path`/channels/${channelId}/posts/flagged/${postId}/before/${count}`),
  getFlaggedPostsInEnterprise: (enterpriseId: Id, postId: number, count: number) =>
    getList<Post>(path`/enterprises/${enterpriseId}/posts/flagged/${postId}/before/${count}`),
  flaggedPost: (postId: number) => put<StatusReply>(path`/posts/${postId}/flagged`),
  cancelFlaggedPost: (postId: number) => del<StatusReply>(path`/posts/${postId}/flagged`),
  readPosts: (channelId: Id, postIds: number[]) =>
    post<{
      channel_post_summary?: ChannelPostSummary;
      enterprise_post_summary?: EnterprisePostSummary;
    } | null>(path`/channels/${channelId}/posts/read`, postIds),
  getPostReaderInfo: (postId: number) =>
    get<{ read_member_ids?: Id[]; unread_member_ids?: Id[] }>(path`/posts/${postId}/reader_info`),
  getEnterprisePostSummaries: (enterpriseIds: Id[]) =>
    postForList<EnterprisePostSummary>("/enterprises/posts/summaries", enterpriseIds),
  /** At most 100 channels at a time. */
  getPostSummaryList: (enterpriseId: Id, channelIds: Id[]) =>
    postForList<ChannelPostSummary>(path`/enterprises/${enterpriseId}/channels/posts/summaries`, channelIds),
};
