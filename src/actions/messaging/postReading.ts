import { Client1 } from "@/client/client1";
import { GeneralTypes } from "@/constants/actionTypes";
import type { Id } from "@/records/common";
import type { ChannelPostSummary, Post } from "@/records/messaging";
import type { Action } from "@/store/action";
import { batchActions } from "@/store/batchActions";
import { receivedChannelSummary } from "@/store/channels/actions";
import { getCurrentEnterpriseId } from "@/store/enterprise/selectors";
import { fillRecord } from "@/store/fillRecords";
import * as actions from "@/store/posts/actions";
import { getCurrentUserId } from "@/store/users/selectors";

import { load } from "../load";
import { getStaffListByUserIds } from "../organisation/staffs";
import { request } from "../request";

export const readPosts = (channelId: Id, postIds: number[]) =>
  request(async (dispatch) => {
    const summaries = await Client1.readPosts(channelId, postIds);
    const { channel_post_summary, enterprise_post_summary } = summaries ?? {};
    const changes: Action[] = [actions.postRead(channelId, postIds)];
    if (channel_post_summary) changes.push(receivedChannelSummary(channel_post_summary));
    if (enterprise_post_summary) changes.push(actions.enterprisePostSummaries([enterprise_post_summary]));
    dispatch(batchActions(changes));
    return true;
  });

/** Removes the channel data that a user who is not a member has looked at. */
export const clearVisitorData = (channelId: Id) => ({
  type: GeneralTypes.CLEAR_VISITOR_DATA,
  data: { id: channelId },
});

export const getPostReaderInfo = (postId: number) =>
  request(async (dispatch, getState) => {
    const answer = await Client1.getPostReaderInfo(postId);
    const none = { read_member_ids: [], unread_member_ids: [] };
    const { read_member_ids = [], unread_member_ids = [] } = fillRecord(answer, none);
    const readers = [...read_member_ids, ...unread_member_ids];
    await dispatch(getStaffListByUserIds(readers, getCurrentEnterpriseId(getState())));
    return { read_member_ids, unread_member_ids };
  });

export const getEnterprisePostSummaries = (enterpriseIds: Id[], dispatchNow = true) =>
  load(
    dispatchNow,
    () => Client1.getEnterprisePostSummaries(enterpriseIds),
    (summaries) => (summaries.length ? [actions.enterprisePostSummaries(summaries)] : []),
    getCurrentUserId,
  );

export interface SimplePostSummary {
  channelId: Id;
  lastPost?: Post;
  lastPostId?: number;
  lastPostCreateAt?: number;
  earliestUnreadMentionPostId?: number;
  earliestUnreadPostId?: number;
  lastReadPostId?: number;
  earliestPostId?: number;
  /** Omitted when everything is read. */
  unreadCount?: number;
}

/** Returns the part of a channel's summary that the message list needs. */
export function getSimplePostSummary(
  summary: ChannelPostSummary | null | undefined,
): SimplePostSummary | undefined {
  if (!summary) return undefined;
  const { last_post } = summary;
  return {
    channelId: summary.channel_id,
    lastPost: last_post,
    lastPostId: last_post?.id,
    lastPostCreateAt: last_post?.create_at,
    earliestUnreadMentionPostId: summary.earliest_unread_mention_post?.id,
    earliestUnreadPostId: summary.earliest_unread_post?.id,
    lastReadPostId: summary.last_read_post?.id,
    earliestPostId: summary.earliest_post?.id,
    unreadCount: summary.unread_count || undefined,
  };
}
