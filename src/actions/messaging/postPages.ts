import { Client1 } from "@/client/client1";
import { Types } from "@/constants/posts";
import type { Id } from "@/records/common";
import type { Post } from "@/records/messaging";
import type { Action } from "@/store/action";
import { batchActions } from "@/store/batchActions";
import { getPostSummaryById } from "@/store/channels/selectors";
import { duplicateArray } from "@/store/dataHelpers";
import { getCurrentEnterpriseId } from "@/store/enterprise/selectors";
import { EMPTY, fillRecord } from "@/store/fillRecords";
import * as actions from "@/store/posts/actions";
import { getAllPosts, getFlaggedIdsInChannel, getRecentPostsChunkInChannel } from "@/store/posts/selectors";
import type { Dispatch, GetState, Thunk } from "@/store/types";
import { getCurrentUserId } from "@/store/users/selectors";

import { loadAllPages } from "../loadAllPages";
import { loadStaffViewsIfNeed } from "../organisation/staffs";
import { request } from "../request";
import { loadNoticeByNoticeIds, loadSendingSummary } from "../work/notices";

/** Loads the staff records of the authors. */
export const getStaffsForPosts = (posts: Pick<Post, "user_id">[]) =>
  loadStaffViewsIfNeed(duplicateArray(posts.map((post) => post.user_id)));

/** Loads the reminders and sendings that the posts show. */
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
  /** The post after which the page begins. */
  afterId?: number;
  /** Whether the page certainly reaches the newest post. A short page may not: the service can leave posts out. */
  reachesNewest?: boolean;
  /** Whether fewer older posts came than requested. This marks the end if none came or the oldest one is unknown. */
  isShort?: boolean;
}

/** Stores a page as a block of posts, after the names and reminders in it have loaded or failed to load. */
async function storePage(
  dispatch: Dispatch,
  getState: GetState,
  { channelId, posts, afterId = 0, reachesNewest, isShort = false }: Page,
  receiveIds: (ids: number[], recent: boolean, oldest: boolean) => Action,
) {
  await Promise.all([dispatch(getStaffsForPosts(posts)), dispatch(getExtraDataForPosts(posts))]);
  const { last_post, earliest_post } = getPostSummaryById(getState(), channelId) ?? {};
  const ids = newestFirst(posts);
  const [newestId = afterId] = ids;
  // A late response can hold posts that were the newest when it was sent, but are older than those in the store.
  const isOutdated = newestId < (getRecentPostsChunkInChannel(getState(), channelId)?.newest ?? 0);
  const recent = !isOutdated && (reachesNewest || (!!last_post && newestId >= last_post.id));
  const oldest = earliest_post && ids.length ? ids.at(-1)! <= earliest_post.id : isShort;
  dispatch(
    batchActions([
      actions.receivedPosts(posts, getCurrentUserId(getState())),
      receiveIds(ids, recent, oldest),
    ]),
  );
}

const newestFirst = (posts: Post[]) => posts.map(({ id }) => id).sort((a, b) => b - a);

/** Loads a post together with the posts around it. */
export const getPostsNearby = (channelId: Id, postId: number, beforeCount: number, afterCount: number) =>
  request(async (dispatch, getState) => {
    const answer = await Client1.getPostsNearby(channelId, postId, beforeCount, afterCount);
    const { before = [], after = [] } = fillRecord(answer, { before: PAGE, after: PAGE });
    const page: Page = {
      channelId,
      posts: [...after, ...before],
      reachesNewest: afterCount > 0 && !after.length,
      isShort: before.length < beforeCount,
    };
    await storePage(dispatch, getState, page, (...args) => actions.receivedPostIds(channelId, ...args));
    return { before, after };
  });

/** Reloads posts that are in the store, with as many of them as possible in each page. */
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

/** Loads the posts before `beforeId`; 0 requests the newest posts. */
export const getPostsBefore = (channelId: Id, beforeId: number, count: number) =>
  request(async (dispatch, getState) => {
    const posts = fillRecord(await Client1.getPostsBefore(channelId, beforeId, count), PAGE);
    const page: Page = {
      channelId,
      posts,
      reachesNewest: beforeId === 0,
      isShort: posts.length < count,
    };
    await storePage(dispatch, getState, page, (ids, ...ends) =>
      actions.receivedPostIdsBefore(channelId, ids, beforeId, ...ends),
    );
    return posts;
  });

export const getPostsAfter = (channelId: Id, afterId: number, count: number) =>
  request(async (dispatch, getState) => {
    const posts = fillRecord(await Client1.getPostsAfter(channelId, afterId, count), PAGE);
    const page: Page = { channelId, posts, afterId, reachesNewest: !posts.length };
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

/**
 * Loads all flagged posts of a channel, unless the store has all of them. Of posts that were flagged on another device,
 * it may have only the ids.
 */
export const loadFlaggedPosts = (channelId: Id) =>
  loadAllPages({
    name: `flagged/${channelId}`,
    pageSize: FLAGGED_PAGE,
    isLoaded: (state) => !!getFlaggedIdsInChannel(state, channelId)?.every((id) => id in getAllPosts(state)),
    loadPage: (beforeId) => getFlaggedPostsInChannel(channelId, beforeId, FLAGGED_PAGE),
  });

const FLAGGED_PAGE = 10;

/** Returns the posts without storing them. */
export const getFlaggedPostsInEnterprise = (beforeId: number, count: number) =>
  request(async (dispatch, getState) => {
    const enterpriseId = getCurrentEnterpriseId(getState());
    const posts = fillRecord(await Client1.getFlaggedPostsInEnterprise(enterpriseId, beforeId, count), PAGE);
    await dispatch(getStaffsForPosts(posts));
    return posts;
  });
