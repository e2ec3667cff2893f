import { AppEventBus } from "@/common/appEventBus";
import { WebsocketEvents } from "@/constants/domain";
import type { Id } from "@/records/common";
import type { ChannelPostSummary, EnterprisePostSummary, Post } from "@/records/messaging";
import type { Action } from "@/store/action";
import * as channelActions from "@/store/channels/actions";
import {
  getChannel,
  getLatestSummary,
  getMentionPostChannelIds,
  getUnreadPostChannelIds,
} from "@/store/channels/selectors";
import * as postActions from "@/store/posts/actions";
import { getPost } from "@/store/posts/selectors";
import type { RootState, Thunk } from "@/store/types";
import { getCurrentUserId } from "@/store/users/selectors";

import type { EventFamily, SyncEventResult, WebsocketMessage } from "../eventFamily";
import { applyChange, changes, inCurrentEnterprise, isOfCurrentEnterprise } from "../eventFamily";

interface PostData {
  channel_id: Id;
  post_id: number;
}

interface Summaries {
  channel_id: Id;
  channel_post_summary?: ChannelPostSummary;
  enterprise_post_summary?: EnterprisePostSummary;
}

/** The event does not contain the post: the channel's screen loads it when the last post in the summary changes. */
function handleSyncPostedEvent(message: WebsocketMessage<Summaries>, state: RootState): SyncEventResult {
  const { channel_id: id, enterprise_post_summary, channel_post_summary } = message.data;
  const actions: Action[] = enterprise_post_summary
    ? [postActions.enterprisePostSummaries([enterprise_post_summary])]
    : [];
  // For other enterprises, only the unread totals are stored.
  if (!isOfCurrentEnterprise(message, state)) return { actions };

  const summary = channel_post_summary && getLatestSummary(state, channel_post_summary);
  if (summary) {
    actions.push(
      channelActions.receivedPostSummaries([summary]),
      channelActions.updateChannelsBySummaries([summary]),
    );
  }
  actions.push(channelActions.addedPostChannelIds([id]));

  const unread = getUnreadPostChannelIds(state);
  const mentions = getMentionPostChannelIds(state);
  if (unread && summary?.unread_count) {
    actions.push(channelActions.coveredUnreadPostChannelIds(moveToFront(unread, id)));
  }
  if (mentions && summary?.unread_mention_count) {
    actions.push(channelActions.coveredMentionPostChannelIds(moveToFront(mentions, id)));
  }
  actions.push(channelActions.resortPostChannelIds());
  return {
    actions,
    loadChannelIds: getChannel(state, id) ? [] : [id],
    needLoadMemberIds: summary?.last_post ? [summary.last_post.user_id] : [],
  };
}

const moveToFront = (ids: Id[], first: Id) => [first, ...ids.filter((id) => id !== first)];

const handlePostedEvent =
  (message: WebsocketMessage<Summaries>): Thunk<void> =>
  (dispatch, getState) => {
    dispatch(applyChange(handleSyncPostedEvent, message));
    if (isOfCurrentEnterprise(message, getState()))
      AppEventBus.emit("pop_notification", message.data.channel_post_summary);
  };

/** Handles posts that the user has read, on this device or another. */
function handleSyncPostReadSyncEvent(
  message: WebsocketMessage<Summaries & { post_ids?: number[] }>,
  state: RootState,
): SyncEventResult {
  const { channel_id, post_ids = [], channel_post_summary, enterprise_post_summary } = message.data;
  const actions: Action[] = [];
  if (enterprise_post_summary) actions.push(postActions.enterprisePostSummaries([enterprise_post_summary]));
  if (isOfCurrentEnterprise(message, state)) {
    actions.push(postActions.postRead(channel_id, post_ids));
    if (channel_post_summary) actions.push(channelActions.receivedPostSummaries([channel_post_summary]));
  }
  return { actions };
}

/** Counts another reader. For live events only: posts loaded since a missed event may already include the reader. */
const handlePostReadEvent = (
  { data: { channel_id, post_id } }: WebsocketMessage<PostData>,
  state: RootState,
): SyncEventResult => ({
  actions: getPost(state, post_id) ? [postActions.receivedPostRead(channel_id, post_id)] : [],
});

/** Updates the `props` of a post. The service has no event for this yet. */
export const { handle: handlePostUpdateStatusEvent } = inCurrentEnterprise<Pick<Post, "id" | "props">>(
  ({ data: { id, props } }) => ({ actions: [postActions.updatePosts({ [id]: { props } })] }),
);

export const postEvents: EventFamily = {
  [WebsocketEvents.POSTED]: {
    ...changes(handleSyncPostedEvent, ({ channel_id }) => channel_id),
    handle: handlePostedEvent,
  },
  [WebsocketEvents.POST_READ_SYNC]: changes(
    handleSyncPostReadSyncEvent,
    ({ channel_id }) => channel_id,
    (earlier, later) => ({ ...later, post_ids: [...(earlier.post_ids ?? []), ...(later.post_ids ?? [])] }),
  ),
  /** Somebody else has read a post: the most frequent event, and mostly about posts that are not loaded. */
  [WebsocketEvents.POST_READ]: {
    ...changes<PostData>(({ data }, state) => ({
      recountedPosts: getPost(state, data.post_id) ? [`${data.channel_id}/${data.post_id}`] : [],
    })),
    handle: (message) => applyChange(handlePostReadEvent, message),
  },
  [WebsocketEvents.POST_RECALL]: changes<PostData>(({ data: { channel_id, post_id } }, state) => {
    const actions: Action[] = [postActions.receivedPostRecall({ channelId: channel_id, postId: post_id })];
    // The response to the user's own recall may have been lost.
    if (getPost(state, post_id)?.user_id === getCurrentUserId(state))
      actions.push(postActions.postRecall(post_id));
    return { actions };
  }),
  [WebsocketEvents.POSTS_FLAGGED]: changes<{ channel_id: Id; post_ids: number[]; flagged: boolean }>(
    ({ data }) => ({
      actions: [postActions.receivedPostsFlagged(data.channel_id, data.post_ids, data.flagged)],
    }),
  ),
  [WebsocketEvents.POST_DELETED]: changes<PostData>(({ data }) => ({
    actions: [postActions.postDeleted(data.channel_id, data.post_id)],
    postSummaryChannelIds: [data.channel_id],
  })),
};
