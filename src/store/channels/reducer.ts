import { ChannelTypes, EnterpriseTypes, PostTypes, StaffTypes, UserTypes } from "@/constants/actionTypes";
import type { ById, Id } from "@/records/common";
import type { Channel, ChannelPostSummary } from "@/records/messaging";

import type { Action } from "../action";
import {
  arrToIdBoolRecord,
  isSameArray,
  removeArrayFromArray,
  removeDictionaryFromArray,
  removeKeyAndValueInDic,
} from "../dataHelpers";
import { EMPTY, fillChanges, fillRecord, fillRecords } from "../fillRecords";
import {
  changeEntries,
  combineArray,
  combineMaps,
  insertElementIntoArray,
  moveArrayElement,
  reduceNextState,
  removeMapByKeys,
  updateArrayMapByMap,
  updateProfileMapByMap,
} from "../reducerHelpers";
import { filterMentionPostChannelIds, filterUnreadPostChannelIds, sortPostChannelIds } from "./sort";

export interface ChannelsState {
  channels: ById<Channel>;
  /** The trees of tasks and objectives: parent id → ordered ids of its children. */
  relations: ById<Id[]>;
  /** Objective id → ids of its parent objectives. */
  parentIdsInChannel: ById<Id[]>;
  summaries: ById<ChannelPostSummary>;
  /** The lists of the message tab; null until their first page is loaded. */
  postedChannelIds: Id[] | null;
  unreadPostedChannelIds: Id[] | null;
  mentionPostedChannelIds: Id[] | null;
  /** Whether the last page of the list is loaded. */
  postedChannelEnd: boolean;
  unreadPostedChannelEnd: boolean;
  mentionPostedChannelEnd: boolean;
}

const initialState: ChannelsState = {
  channels: {},
  relations: {},
  parentIdsInChannel: {},
  summaries: {},
  postedChannelIds: null,
  unreadPostedChannelIds: null,
  mentionPostedChannelIds: null,
  postedChannelEnd: false,
  unreadPostedChannelEnd: false,
  mentionPostedChannelEnd: false,
};

/** While missed events are applied, `withWritableMaps` lets some of these cases mutate a map instead of copying it. */
export function reducer(state = initialState, action: Action): ChannelsState {
  const next = (changes: Partial<ChannelsState>) => reduceNextState({ ...state, ...changes }, state);

  switch (action.type) {
    case ChannelTypes.RECEIVED_CHANNELS:
      return next({ channels: combineMaps(state.channels, fillRecords(action.channelMap, EMPTY.channel)) });
    case ChannelTypes.UPDATE_CHANNELS:
      return next({
        channels: updateProfileMapByMap(
          state.channels,
          fillRecords(action.channelMap, EMPTY.channel, fillChanges),
        ),
      });
    case ChannelTypes.REMOVED_CHANNELS:
      return next({
        channels: removeMapByKeys(state.channels, action.channelIds),
        summaries: removeMapByKeys(state.summaries, action.channelIds),
      });
    case StaffTypes.DELETE_STAFF_BY_USER_ID:
      return next({ channels: removeMembers(state.channels, action.data.userIds) });

    case ChannelTypes.RECEIVED_CHANNELS_SUMMARY:
      return next({ summaries: receiveSummaries(state.summaries, action.data.postSummaries) });
    case ChannelTypes.RECEIVED_CHANNEL_SUMMARY:
      return next({ summaries: receiveSummaries(state.summaries, [action.data]) });
    case PostTypes.RECEIVED_POST_RECALL:
      return next({ summaries: recallLastPost(state.summaries, action.channelId, action.data) });
    case ChannelTypes.LEAVE_CHANNEL:
      return next({ summaries: removeMapByKeys(state.summaries, [action.data.id]) });
    case ChannelTypes.DELETE_CHANNELS: {
      const { channelIds, deletedChannelIdMap } = action;
      return next({
        summaries: removeMapByKeys(state.summaries, channelIds),
        relations: removeKeyAndValueInDic(state.relations, deletedChannelIdMap),
        parentIdsInChannel: removeKeyAndValueInDic(state.parentIdsInChannel, deletedChannelIdMap),
      });
    }

    case ChannelTypes.RECEIVED_CHANNEL_RELATIONS:
      return next({ relations: combineMaps(state.relations, action.data.channelRelation) });
    case ChannelTypes.RECEIVED_RELATIONS:
      return next({ relations: combineMaps(state.relations, action.relations) });
    case ChannelTypes.REMOVE_CHANNEL_PARENTS: {
      const { parentIds, childId } = action.data;
      return next({
        relations: changeChildren(state.relations, parentIds, (ids) => removeArrayFromArray(ids, [childId])),
      });
    }
    case ChannelTypes.ORDER_CHANNEL_RELATIONS: {
      const { parentId, previousId, channelId } = action;
      return next({
        relations: changeChildren(state.relations, [parentId], (ids) =>
          moveArrayElement(ids, previousId, channelId),
        ),
      });
    }
    case ChannelTypes.INSERT_CHANNEL_RELATIONS: {
      const { parentId, previousId, id } = action;
      if (!id) return state;
      return next({
        relations: changeChildren(state.relations, [parentId], (ids) =>
          insertElementIntoArray(ids, previousId, id),
        ),
      });
    }

    case ChannelTypes.RECEIVED_PARENT_IDS_IN_CHANNEL:
      return next({ parentIdsInChannel: combineMaps(state.parentIdsInChannel, action.parentIdsInChannel) });
    case ChannelTypes.UPDATED_PARENT_IDS_IN_CHANNEL:
      return next({
        parentIdsInChannel: updateArrayMapByMap(state.parentIdsInChannel, action.parentIdsInChannel),
      });
    case ChannelTypes.REMOVED_PARENT_IDS_IN_CHANNEL:
      return next({ parentIdsInChannel: removeMapByKeys(state.parentIdsInChannel, action.channelIds) });

    case ChannelTypes.RECEIVED_POST_CHANNEL_IDS:
      return next({ postedChannelIds: appendPage(state.postedChannelIds, action.ids) });
    case ChannelTypes.RECEIVED_UNREAD_POST_CHANNEL_IDS:
      return next({ unreadPostedChannelIds: appendPage(state.unreadPostedChannelIds, action.ids) });
    case ChannelTypes.RECEIVED_MENTION_POST_CHANNEL_IDS:
      return next({ mentionPostedChannelIds: appendPage(state.mentionPostedChannelIds, action.ids) });
    case ChannelTypes.ADDED_POST_CHANNEL_IDS:
    case ChannelTypes.PINNED_POST_CHANNEL_IDS:
      return next({ postedChannelIds: combineArray(state.postedChannelIds, action.ids) });
    case ChannelTypes.COVERED_POST_CHANNEL_IDS:
      return next({ postedChannelIds: action.ids });
    case ChannelTypes.COVERED_UNREAD_POST_CHANNEL_IDS:
      return action.ids ? next({ unreadPostedChannelIds: action.ids }) : state;
    case ChannelTypes.COVERED_MENTION_POST_CHANNEL_IDS:
      return action.ids ? next({ mentionPostedChannelIds: action.ids }) : state;
    case ChannelTypes.REMOVED_POST_CHANNEL_IDS:
      return next({
        postedChannelIds: removeArrayFromArray(state.postedChannelIds, action.ids),
        unreadPostedChannelIds: removeArrayFromArray(state.unreadPostedChannelIds, action.ids),
        mentionPostedChannelIds: removeArrayFromArray(state.mentionPostedChannelIds, action.ids),
      });
    case ChannelTypes.RESORT_POST_CHANNEL_IDS: {
      const sort = (ids: Id[]) => sortPostChannelIds(ids, state.channels);
      return next({
        postedChannelIds: changeList(state.postedChannelIds, (ids) =>
          sortPostChannelIds(ids, state.channels, true),
        ),
        unreadPostedChannelIds: changeList(state.unreadPostedChannelIds, sort),
        mentionPostedChannelIds: changeList(state.mentionPostedChannelIds, sort),
      });
    }
    case ChannelTypes.FILTER_UNREAD_POST_CHANNEL_IDS:
      return next({
        unreadPostedChannelIds: changeList(state.unreadPostedChannelIds, (ids) =>
          filterUnreadPostChannelIds(ids, state.summaries),
        ),
      });
    case ChannelTypes.FILTER_MENTION_POST_CHANNEL_IDS:
      return next({
        mentionPostedChannelIds: changeList(state.mentionPostedChannelIds, (ids) =>
          filterMentionPostChannelIds(ids, state.summaries),
        ),
      });

    case ChannelTypes.RECEIVED_TAIL_OF_CHANNEL_LIST:
      return next({ postedChannelEnd: true });
    case ChannelTypes.RECEIVED_TAIL_OF_UNREAD_LIST:
      return next({ unreadPostedChannelEnd: true });
    case ChannelTypes.RECEIVED_TAIL_OF_MENTION_LIST:
      return next({ mentionPostedChannelEnd: true });

    case EnterpriseTypes.CHECKOUT_ENTERPRISE:
    case UserTypes.LOGOUT_SUCCESS:
      return initialState;
    default:
      return state;
  }
}

function removeMembers(channels: ById<Channel>, userIds: Id[]) {
  const removedIds = arrToIdBoolRecord(userIds ?? []);
  const changed: ById<Partial<Channel>> = {};
  for (const channel of Object.values(channels)) {
    if (!channel?.member_ids) continue;
    const member_ids = removeDictionaryFromArray(channel.member_ids, removedIds);
    if (member_ids !== channel.member_ids) changed[channel.id] = { member_ids };
  }
  return updateProfileMapByMap(channels, changed);
}

/** Replaces a stored summary only by a later version: one of the same version contains nothing new. */
function receiveSummaries(summaries: ById<ChannelPostSummary>, received: ChannelPostSummary[]) {
  const newer: ById<ChannelPostSummary> = {};
  for (const summary of received ?? []) {
    const known = newer[summary.channel_id] ?? summaries[summary.channel_id];
    if (known && known.version >= summary.version) continue;
    const last_post = summary.last_post && fillRecord(summary.last_post, EMPTY.post);
    newer[summary.channel_id] = { ...fillRecord(summary, EMPTY.summary), last_post };
  }
  return combineMaps(summaries, newer);
}

function recallLastPost(summaries: ById<ChannelPostSummary>, channelId: Id, postId: number) {
  const summary = summaries[channelId];
  if (summary?.last_post?.id !== postId) return summaries;
  const last_post = { ...summary.last_post, status: "Recall" as const };
  return combineMaps(summaries, { [channelId]: { ...summary, last_post } });
}

type ChangeIds = (ids: Id[]) => Id[] | null | undefined;

/** Changes the lists of children that are loaded. Parents without a list are skipped. */
const changeChildren = (relations: ById<Id[]>, parentIds: Id[], change: ChangeIds) =>
  changeEntries(relations, parentIds, (ids) => changeList(ids, change));

/** Returns the changed list, or the given one if it is not loaded or stays the same. */
function changeList<L extends Id[] | null | undefined>(list: L, change: ChangeIds) {
  const next = list && change(list);
  return next && !isSameArray(next, list) ? next : list;
}

const appendPage = (list: Id[] | null, ids: Id[]) => (ids ? combineArray(list ?? [], ids) : list);
