import { Client1 } from "@/client/client1";
import type { CreatePostBody } from "@/client/routes/posts";
import { GeneralTypes, PostTypes } from "@/constants/actionTypes";
import { Status, Types } from "@/constants/posts";
import type { Id } from "@/records/common";
import type { ChannelPostSummary, Post } from "@/records/messaging";
import type { Action } from "@/store/action";
import { batchActions } from "@/store/batchActions";
import { receivedChannelSummary } from "@/store/channels/actions";
import { getPostSummaryById } from "@/store/channels/selectors";
import { duplicateArray } from "@/store/dataHelpers";
import { getCurrentEnterpriseId } from "@/store/enterprise/selectors";
import { EMPTY, fillRecord } from "@/store/fillRecords";
import * as actions from "@/store/posts/actions";
import { getFlaggedIdsInChannel, getRecentPostsChunkInChannel } from "@/store/posts/selectors";
import type { FileUploadData, PendingPostGroup, StoredPost } from "@/store/posts/types";
import type { Dispatch, GetState, Thunk } from "@/store/types";
import { getCurrentUserId } from "@/store/users/selectors";

import { load } from "../load";
import { loadToEnd } from "../loadToEnd";
import { request } from "../request";
import { loadNoticeByNoticeIds, loadSendingSummary } from "../work/notices";
import { generateId } from "./files/uploadData";
import { getStaffListByUserIds, loadStaffViewsIfNeed } from "../organisation/staffs";

export {
  postDeleted as deleteEphemeralPost,
  receivedFocusedPost as selectFocusedPost,
} from "@/store/posts/actions";

// --- Posts of this device ---

/** Far below zero, so that the posts of one send can count upwards. */
export const generatePendingId = () => -(1000 * Date.now() + Math.round(1000 * Math.random()));

export interface PostDraft {
  message?: string;
  mention_ids?: Id[];
  files?: FileUploadData[];
}

/** Shows at once what the user sends: one post for the text and one for each file. `sendGroupPosts` sends them. */
export const createPendingPosts =
  (
    channelId: Id,
    { message, mention_ids, files = [] }: PostDraft,
  ): Thunk<{ groupId: string; pendingPosts: StoredPost[] }> =>
  (dispatch, getState) => {
    const firstId = generatePendingId();
    const contents: Pick<StoredPost, "type" | "message" | "mention_ids" | "file">[] = files.map((file) => ({
      type: Types.CustomFile,
      message: file.name,
      file,
    }));
    if (message) contents.unshift({ type: Types.CustomGeneric, message, mention_ids });

    const pendingPosts = contents.map((content, i): StoredPost => {
      const id = firstId + i;
      return {
        ...content,
        id,
        pending_id: id,
        enterprise_id: getCurrentEnterpriseId(getState()),
        channel_id: channelId,
        user_id: getCurrentUserId(getState()),
        props: {},
        create_at: Date.now(),
        status: Status.INIT,
        read: true,
        retry: 0,
      };
    });
    const group: PendingPostGroup = {
      id: generateId(),
      pending_ids: pendingPosts.map(({ id }) => id).reverse(),
    };
    dispatch(
      batchActions([
        actions.receivedPosts(pendingPosts, ""),
        actions.ephemeralPostIds(channelId, group.pending_ids),
        actions.receivedGroupPendingIds(group),
      ]),
    );
    return { groupId: group.id, pendingPosts };
  };

/** A post that only this device shows, such as an answer of the assistant. */
export const createEphemeralPost = (
  channelId: Id,
  type: string,
  message: string,
  props: StoredPost["props"],
  userId?: Id,
) =>
  request(async (dispatch, getState) => {
    const author = userId || getCurrentUserId(getState());
    await dispatch(loadStaffViewsIfNeed([author]));
    const now = Date.now();
    const post: StoredPost = {
      id: now,
      enterprise_id: getCurrentEnterpriseId(getState()),
      channel_id: channelId,
      user_id: author,
      type,
      message,
      props,
      create_at: now,
      update_at: now,
      status: Status.NORMAL,
      read: true,
      receiver_id: author,
      receiver_count: 1,
      unread_count: 0,
    };
    dispatch(
      batchActions([actions.receivedPosts([post], ""), actions.ephemeralPostIds(channelId, [post.id])]),
    );
    return post;
  });

// --- Sending and changing ---

/** Sends a group at once. The answers take the places of the pending posts; sent again, they come once all the same. */
export const createPostImmediately = (channelId: Id, body: CreatePostBody) =>
  request(async (dispatch, getState) => {
    dispatch({ type: PostTypes.CREATE_POST_REQUEST });
    const posts = await Client1.createPost(channelId, body);
    dispatch(
      batchActions([
        { type: PostTypes.CREATE_POST_SUCCESS },
        actions.receivedPosts(posts, getCurrentUserId(getState())),
      ]),
    );
    return posts;
  }, getCurrentUserId);

// It has gone out, also when the user has changed the enterprise meanwhile.

export const forwardPost = (channelId: Id, forward: Parameters<typeof Client1.forwardPost>[1]) =>
  request(() => Client1.forwardPost(channelId, forward), getCurrentUserId);

export const forwardFile = (channelId: Id, forward: Parameters<typeof Client1.forwardFile>[1]) =>
  request(() => Client1.forwardFile(channelId, forward), getCurrentUserId);

export const recallPost = (postId: number) =>
  request(async (dispatch) => {
    dispatch({ type: PostTypes.EDIT_POST_REQUEST });
    const done = await Client1.recallPost(postId);
    dispatch(batchActions([{ type: PostTypes.EDIT_POST_SUCCESS }, actions.postRecall(postId)]));
    return done;
  });

export const flaggedPost = (channelId: Id, postId: number) =>
  request(async (dispatch) => {
    const done = await Client1.flaggedPost(postId);
    dispatch(actions.postFlagged(channelId, postId));
    return done;
  });

export const cancelFlaggedPost = (channelId: Id, postId: number) =>
  request(async (dispatch) => {
    const done = await Client1.cancelFlaggedPost(postId);
    dispatch(actions.postFlaggedCancel(channelId, postId));
    return done;
  });

// --- Pages ---

/** The staff records of the authors. */
export const getStaffsForPosts = (posts: Pick<Post, "user_id">[]) =>
  loadStaffViewsIfNeed(duplicateArray(posts.map((post) => post.user_id)));

/** The reminders and send-outs that the posts show. */
export const getExtraDataForPosts =
  (posts: Pick<Post, "type" | "props">[]): Thunk<Promise<unknown>> =>
  (dispatch) => {
    const noticeIds = new Set<number>();
    const sendingIds = new Set<number>();
    for (const { type, props } of posts) {
      if (type === Types.CustomNotice && props.id) noticeIds.add(props.id as number);
      const sending = props.notice_sending as { id: number } | undefined;
      if (type === Types.CustomNoticeSending && sending) sendingIds.add(sending.id);
    }
    return Promise.all([
      noticeIds.size && dispatch(loadNoticeByNoticeIds([...noticeIds])),
      sendingIds.size && dispatch(loadSendingSummary([...sendingIds])),
    ]);
  };

const PAGE = [EMPTY.post];

interface Page {
  channelId: Id;
  posts: Post[];
  /** What the request itself tells: a page shorter than asked for reaches the channel's end. */
  reachesNewest?: boolean;
  reachesOldest?: boolean;
}

/** Stores a page as a run of posts, once the names and reminders in it are there or could not be had. */
async function storePage(
  dispatch: Dispatch,
  getState: GetState,
  { channelId, posts, reachesNewest, reachesOldest }: Page,
  receiveIds: (ids: number[], recent: boolean, oldest: boolean) => Action,
) {
  await Promise.all([dispatch(getStaffsForPosts(posts)), dispatch(getExtraDataForPosts(posts))]);
  const { last_post, earliest_post } = getPostSummaryById(getState(), channelId) ?? {};
  const ids = newestFirst(posts);
  const [newestId = 0] = ids;
  // The newest posts of a while ago may arrive after those of today.
  const isLate = newestId < (getRecentPostsChunkInChannel(getState(), channelId)?.newest ?? 0);
  const recent = !isLate && (reachesNewest || (!!last_post && newestId >= last_post.id));
  const oldest = reachesOldest || (!!earliest_post && ids.at(-1)! <= earliest_post.id);
  dispatch(
    batchActions([
      actions.receivedPosts(posts, getCurrentUserId(getState())),
      receiveIds(ids, recent, oldest),
    ]),
  );
}

const newestFirst = (posts: Post[]) => posts.map(({ id }) => id).sort((a, b) => b - a);

/** The post itself with those around it. */
export const getPostsNearby = (channelId: Id, postId: number, beforeCount: number, afterCount: number) =>
  request(async (dispatch, getState) => {
    const answer = await Client1.getPostsNearby(channelId, postId, beforeCount, afterCount);
    const { before = [], after = [] } = fillRecord(answer, { before: PAGE, after: PAGE });
    const page: Page = {
      channelId,
      posts: [...after, ...before],
      reachesNewest: after.length < afterCount,
      reachesOldest: before.length < beforeCount,
    };
    await storePage(dispatch, getState, page, (...run) => actions.receivedPostIds(channelId, ...run));
    return { before, after };
  });

/** Loads posts anew that the store has, each page with as many of them as it holds. */
export const reloadPosts = (channelId: Id, postIds: number[]) =>
  request(async (dispatch) => {
    let [next, ...older] = postIds.sort((a, b) => b - a);
    while (next) {
      const { data, error } = await dispatch(getPostsNearby(channelId, next, RELOAD_SIZE, 0));
      if (error) throw error;
      const oldest = data.before.at(-1)?.id ?? next;
      [next, ...older] = older.filter((id) => id < oldest);
    }
    return true;
  });

const RELOAD_SIZE = 30;

/** 0 asks for the newest posts. */
export const getPostsBefore = (channelId: Id, beforeId: number, count: number) =>
  request(async (dispatch, getState) => {
    const posts = fillRecord(await Client1.getPostsBefore(channelId, beforeId, count), PAGE);
    const page: Page = {
      channelId,
      posts,
      reachesNewest: beforeId === 0,
      reachesOldest: posts.length < count,
    };
    await storePage(dispatch, getState, page, (ids, ...ends) =>
      actions.receivedPostIdsBefore(channelId, ids, beforeId, ...ends),
    );
    return posts;
  });

export const getPostsAfter = (channelId: Id, afterId: number, count: number) =>
  request(async (dispatch, getState) => {
    const posts = fillRecord(await Client1.getPostsAfter(channelId, afterId, count), PAGE);
    const page: Page = { channelId, posts, reachesNewest: posts.length < count };
    await storePage(dispatch, getState, page, (ids, ...ends) =>
      actions.receivedPostIdsAfter(channelId, ids, afterId, ...ends),
    );
    return posts;
  });

export const getFlaggedPostsInChannel = (channelId: Id, beforeId: number, count: number) =>
  request(async (dispatch, getState) => {
    const posts = fillRecord(await Client1.getFlaggedPostsInChannel(channelId, beforeId, count), PAGE);
    await dispatch(getStaffsForPosts(posts));
    dispatch(
      batchActions([
        actions.receivedPosts(posts, getCurrentUserId(getState())),
        actions.flaggedPostIds(channelId, newestFirst(posts)),
      ]),
    );
    return posts;
  });

/** All important posts of a channel, unless the store has them. */
export const loadFlaggedPosts = (channelId: Id) =>
  loadToEnd({
    name: `flagged/${channelId}`,
    pageSize: FLAGGED_PAGE,
    isLoaded: (state) => !!getFlaggedIdsInChannel(state, channelId),
    loadPage: (beforeId) => getFlaggedPostsInChannel(channelId, beforeId, FLAGGED_PAGE),
  });

const FLAGGED_PAGE = 10;

/** The posts go to the caller only. */
export const getFlaggedPostsInEnterprise = (beforeId: number, count: number) =>
  request(async (dispatch, getState) => {
    const enterpriseId = getCurrentEnterpriseId(getState());
    const posts = fillRecord(await Client1.getFlaggedPostsInEnterprise(enterpriseId, beforeId, count), PAGE);
    await dispatch(getStaffsForPosts(posts));
    return posts;
  });

// --- Reading ---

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

/** Drops what somebody who is no member has looked at in a channel. */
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
  /** Left out when everything is read. */
  unreadCount?: number;
}

/** What the message list needs to know of a channel. */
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
