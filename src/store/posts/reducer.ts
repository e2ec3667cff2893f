import {
  ChannelTypes,
  EnterpriseTypes,
  FileTypes,
  GeneralTypes,
  PostTypes,
  UserTypes,
} from "@/constants/actionTypes";
import { Status, Types } from "@/constants/posts";
import type { Id } from "@/records/common";
import type { EnterprisePostSummary } from "@/records/messaging";

import type { Action } from "../action";
import { getNextProfilesByCheckFunc, isSameArray, removeArrayFromArray } from "../dataHelpers";
import { EMPTY, fillRecord } from "../fillRecords";
import { addNewestFirst } from "../newestFirst";
import { changeEntries, combineMaps, reduceNextState, removeMapByKeys } from "../reducerHelpers";
import { replacePendingIds, receivePage, removeFromBlocks } from "./blocks";
import type { PendingPostGroup, PostBlock, StoredPost } from "./types";

type PostMap = Record<string, StoredPost | undefined>;

export interface PostsState {
  posts: PostMap;
  /** The loaded blocks of each channel, in no particular order. */
  postsInChannel: Record<Id, PostBlock[] | undefined>;
  /** Newest first; no entry until they are loaded. */
  flaggedIdsInChannel: Record<Id, number[] | undefined>;
  enterprisePostSummaries: Record<Id, EnterprisePostSummary | undefined>;
  /** The post on which the message list is centered; 0 for none. */
  currentFocusedPostId: number;
  /** The groups of posts that are being sent, oldest group first. */
  groupPendingIds: PendingPostGroup[];
}

const initialState: PostsState = {
  posts: {},
  postsInChannel: {},
  flaggedIdsInChannel: {},
  enterprisePostSummaries: {},
  currentFocusedPostId: 0,
  groupPendingIds: [],
};

/** While missed events are applied, `withWritableMaps` lets some of these cases mutate a map instead of copying it. */
export function reducer(state = initialState, action: Action): PostsState {
  const next = (changes: Partial<PostsState>) => reduceNextState({ ...state, ...changes }, state);
  const changePosts = (
    ids: readonly (number | string)[],
    change: (post: StoredPost) => Partial<StoredPost>,
  ) => next({ posts: changeStored(state.posts, ids, change) });

  switch (action.type) {
    case PostTypes.RECEIVED_POSTS:
      return next(receivePosts(state, action.data, action.userId));
    case PostTypes.POST_RECALL:
      return changePosts([action.data], ({ type }) => ({
        status: Status.RECALL,
        editable: type === Types.CustomGeneric,
      }));
    case PostTypes.RECEIVED_POST_RECALL:
      return changePosts([action.data], () => ({ status: Status.RECALL }));
    case PostTypes.POST_READ:
      return changePosts(action.data, () => ({ read: true }));
    case PostTypes.RECEIVED_POST_READ:
      return changePosts([action.data], ({ unread_count = 0 }) => ({
        unread_count: Math.max(unread_count - 1, 0),
      }));
    case PostTypes.RECEIVED_POST_UPDATE:
      return changePosts([action.data.id], () => action.data);
    case PostTypes.UPDATE_POSTS: {
      const { posts } = action.data;
      return changePosts(Object.keys(posts), (post) => {
        const fields = { ...posts[post.id] };
        if (fields.props) fields.props = { ...post.props, ...fields.props };
        if (fields.file) fields.file = { ...post.file, ...fields.file };
        return fields;
      });
    }
    case FileTypes.RECEIVED_FILE_PREVIEWABLE: {
      const { id, postId, previewable } = action.data;
      return changePosts([postId], ({ file }) => (file?.id === id ? { file: { ...file, previewable } } : {}));
    }

    case PostTypes.POST_FLAGGED:
    case PostTypes.POST_FLAGGED_CANCEL:
      return next(flagPosts(state, action.channelId, [action.data], action.type === PostTypes.POST_FLAGGED));
    case PostTypes.RECEIVED_POSTS_FLAGGED:
      return next(flagPosts(state, action.channelId, action.data.postIds, action.data.flagged));
    case PostTypes.FLAGGED_POST_IDS:
      return next({
        flaggedIdsInChannel: changeEntries(state.flaggedIdsInChannel, [action.channelId], (ids = []) =>
          addNewestFirst(ids, action.data),
        ),
      });
    case PostTypes.REMOVE_FLAGGED_IDS_IN_CHANNEL:
      return next({ flaggedIdsInChannel: removeMapByKeys(state.flaggedIdsInChannel, action.ids) });

    case PostTypes.RECEIVED_POST_IDS:
      return next(receiveIds(state, action, action.data));
    case PostTypes.RECEIVED_POST_IDS_BEFORE:
      return next(receiveIds(state, action, [action.beforeId, ...action.data]));
    case PostTypes.RECEIVED_POST_IDS_AFTER:
      return next(receiveIds(state, action, [...action.data, action.afterId]));
    case PostTypes.EPHEMERAL_POST_IDS:
      return next({
        postsInChannel: changeRecentBlock(state.postsInChannel, action.channelId, (block) => ({
          ...block,
          order: [...action.data, ...block.order],
        })),
      });

    case PostTypes.POST_DELETED:
      return next({
        // The key stays, because a page that contains the post may still arrive.
        posts: { ...state.posts, [action.data]: undefined },
        postsInChannel: changeEntries(
          state.postsInChannel,
          [action.channelId],
          (blocks) => blocks && removeFromBlocks(blocks, action.data),
        ),
      });
    case PostTypes.REMOVE_POSTS:
      return next({ posts: removeMapByKeys(state.posts, action.ids) });
    case PostTypes.REMOVE_POSTS_IN_CHANNEL:
      return next({ postsInChannel: removeMapByKeys(state.postsInChannel, action.ids) });
    case ChannelTypes.DELETE_CHANNELS: {
      const { channelIds, deletedChannelIdMap } = action;
      return next({
        posts: removeChannelPosts(state.posts, (id) => !!deletedChannelIdMap[id]),
        postsInChannel: removeMapByKeys(state.postsInChannel, channelIds),
        flaggedIdsInChannel: removeMapByKeys(state.flaggedIdsInChannel, channelIds),
      });
    }
    case ChannelTypes.LEAVE_CHANNEL:
    case GeneralTypes.CLEAR_VISITOR_DATA:
      return next({
        posts: removeChannelPosts(state.posts, (id) => id === action.data.id),
        postsInChannel: removeMapByKeys(state.postsInChannel, [action.data.id]),
      });

    case PostTypes.ENTERPRISE_POST_SUMMARIES:
      return next({ enterprisePostSummaries: receiveSummaries(state.enterprisePostSummaries, action.data) });
    case PostTypes.RECEIVED_FOCUSED_POST:
      return next({ currentFocusedPostId: action.data });

    case PostTypes.RECEIVED_GROUP_PENDING_IDS:
      return next({ groupPendingIds: [...state.groupPendingIds, action.data] });
    case PostTypes.REMOVE_GROUP_PENDING_IDS: {
      const rest = state.groupPendingIds.filter((group) => group.id !== action.data);
      return rest.length === state.groupPendingIds.length ? state : next({ groupPendingIds: rest });
    }
    case PostTypes.UPDATE_GROUP_PENDING_IDS:
      if (!state.groupPendingIds.some((group) => group.id === action.data.id)) return state;
      return next({
        groupPendingIds: state.groupPendingIds.map((group) =>
          group.id === action.data.id ? { ...group, ...action.data } : group,
        ),
      });

    case EnterpriseTypes.CHECKOUT_ENTERPRISE:
      return { ...keepPending(state), enterprisePostSummaries: state.enterprisePostSummaries };
    case UserTypes.LOGOUT_SUCCESS:
      return initialState;
    default:
      return state;
  }
}

/** Stores the received posts, except for those that have been deleted. */
function receivePosts(state: PostsState, received: StoredPost[], userId: Id | ""): Partial<PostsState> {
  const sentIds = mapPendingIds(received ?? [], userId);
  const changes: PostMap = {};
  for (const post of received ?? []) {
    const stored = changes[post.id] ?? state.posts[post.id];
    if (!stored && post.id in state.posts) continue;
    const merged = mergePost(stored, post);
    if (merged === stored) continue;
    // The service's post keeps the position and time of the pending post, so that it does not jump in the list.
    const pendingPost = sentIds.has(post.pending_id ?? 0) ? state.posts[post.pending_id!] : undefined;
    changes[post.id] = pendingPost ? { ...merged, create_at: pendingPost.create_at } : merged;
  }

  const posts = removeMapByKeys(combineMaps(state.posts, changes), [...sentIds.keys()]);
  const channelId = received?.[0]?.channel_id;
  if (!sentIds.size || !channelId) return { posts };
  const postsInChannel = changeRecentBlock(state.postsInChannel, channelId, (block) =>
    replacePendingIds(block, sentIds),
  );
  return { posts, postsInChannel };
}

/** Finds the posts that the user has sent, and maps their pending ids to the ids of the service. */
const mapPendingIds = (received: StoredPost[], userId: Id | "") =>
  new Map(
    received.flatMap(({ id, pending_id, user_id }) =>
      pending_id !== undefined && user_id === userId ? [[pending_id, id] as const] : [],
    ),
  );

/** Returns the newer post. `unread_count` changes without `update_at`, so it is also taken from an equally new copy. */
function mergePost(stored: StoredPost | undefined, post: StoredPost): StoredPost {
  const { update_at: storedAt = -1 } = stored ?? {};
  const { update_at: at = Infinity, unread_count = stored?.unread_count } = post;
  if (stored && storedAt >= at)
    return storedAt > at || unread_count === stored.unread_count ? stored : { ...stored, unread_count };
  const whole = fillRecord(post, EMPTY.post);
  // Only this device has the text of a recalled post that the user may edit and send again.
  const isEditable = stored?.editable && whole.status === Status.RECALL;
  return isEditable ? { ...whole, editable: true, message: stored.message } : whole;
}

const changeStored = (
  posts: PostMap,
  ids: readonly (number | string)[],
  change: (post: StoredPost) => Partial<StoredPost>,
) => changeEntries(posts, ids, (post) => post && reduceNextState({ ...post, ...change(post) }, post));

const flagPosts = (state: PostsState, channelId: Id, postIds: number[], flagged: boolean) => ({
  posts: changeStored(state.posts, postIds, () => ({ flagged })),
  flaggedIdsInChannel: changeEntries(
    state.flaggedIdsInChannel,
    [channelId],
    (ids) => ids && (flagged ? addNewestFirst(ids, postIds) : removeArrayFromArray(ids, postIds)),
  ),
});

/** `ids` contains the ids of the page and of the post from which the page was requested, newest first. */
function receiveIds(
  state: PostsState,
  page: { channelId: Id; data: number[]; recent: boolean; oldest: boolean },
  ids: number[],
) {
  const { channelId, recent, oldest } = page;
  const stored = state.postsInChannel[channelId];
  const order = ids.filter((id) => state.posts[id]);
  if (stored && !page.data.length && !order.length) return state;

  const blocks = stored ?? [];
  // Pending posts that the user wrote before the channel's newest page was loaded are shown above that page.
  const isFirst = recent && !blocks.some((block) => block.recent);
  const storedBlocks = isFirst ? [...blocks, getPendingBlock(state, channelId)] : blocks;
  const next = receivePage(storedBlocks, { order, newest: order[0] ?? 0, recent, oldest });
  return { postsInChannel: { ...state.postsInChannel, [channelId]: next } };
}

/** Returns an empty state that only keeps the pending posts, so that they are still sent or can be retried. */
export function keepPending(stored: Partial<PostsState>): PostsState {
  const state = { ...initialState, ...stored };
  const posts = Object.fromEntries(getPendingPosts(state).map((post) => [post.id, post]));
  return { ...initialState, groupPendingIds: state.groupPendingIds, posts };
}

function getPendingBlock(state: PostsState, channelId: Id): PostBlock {
  const pending = getPendingPosts(state).filter((post) => post.channel_id === channelId);
  return { order: pending.map(({ id }) => id), newest: 0, recent: true, oldest: false };
}

/** Returns the pending posts, newest first. */
const getPendingPosts = ({ groupPendingIds, posts }: PostsState) =>
  [...groupPendingIds].reverse().flatMap(({ pending_ids }) => pending_ids.flatMap((id) => posts[id] ?? []));

const changeRecentBlock = (
  postsInChannel: PostsState["postsInChannel"],
  channelId: Id,
  change: (block: PostBlock) => PostBlock,
) =>
  changeEntries(postsInChannel, [channelId], (blocks) => {
    const changed = blocks?.map((block) => (block.recent ? change(block) : block));
    return isSameArray(changed, blocks) ? blocks : changed;
  });

const removeChannelPosts = (posts: PostMap, isRemoved: (channelId: Id) => boolean) =>
  getNextProfilesByCheckFunc(posts, (post) => isRemoved(post.channel_id), false).nextProfiles ?? posts;

/** Unlike the summary of a channel, that of an enterprise also replaces a stored one of the same version. */
function receiveSummaries(
  summaries: PostsState["enterprisePostSummaries"],
  received: EnterprisePostSummary[],
) {
  const changes: typeof summaries = {};
  for (const summary of received ?? []) {
    const known = changes[summary.enterprise_id] ?? summaries[summary.enterprise_id];
    if (!known || summary.version >= known.version) changes[summary.enterprise_id] = summary;
  }
  return combineMaps(summaries, changes);
}
