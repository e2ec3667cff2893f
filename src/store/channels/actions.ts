import { ChannelTypes } from "@/constants/actionTypes";
import type { ById, Id } from "@/records/common";
import type { Channel, ChannelPostSummary } from "@/records/messaging";

import { arrToIdBoolRecord, arrToIdProfileRecord } from "../dataHelpers";

export const receivedChannels = (channelMap: ById<Channel>) => ({
  type: ChannelTypes.RECEIVED_CHANNELS,
  channelMap,
});

export const receivedChannelList = (channels: Channel[] | null | undefined) =>
  receivedChannels(arrToIdProfileRecord(channels, (channel) => channel.id));

export const updateChannels = (channelMap: ById<Partial<Channel>>) => ({
  type: ChannelTypes.UPDATE_CHANNELS,
  channelMap,
});

export const updateChannelsBySummaries = (summaries: (ChannelPostSummary | null | undefined)[]) => {
  const channelMap: ById<Partial<Channel>> = {};
  for (const summary of summaries) {
    if (summary?.last_post) channelMap[summary.channel_id] = { last_post_id: summary.last_post.id };
  }
  return updateChannels(channelMap);
};

export const removedChannels = (channelIds: Id[]) => ({ type: ChannelTypes.REMOVED_CHANNELS, channelIds });

/**
 * Clears the data that belongs to the channels. Their records are removed by `removedChannels`, and their ids from the
 * channel lists by `removedPostChannelIds`.
 */
export const deleteChannels = (channelIds: Id[]) => ({
  type: ChannelTypes.DELETE_CHANNELS,
  channelIds,
  deletedChannelIdMap: arrToIdBoolRecord(channelIds),
});

export const leaveChannel = (id: Id) => ({ type: ChannelTypes.LEAVE_CHANNEL, data: { id } });

/** Parent id → ordered ids of its children. */
export const receivedChannelRelations = (relations: ById<Id[]>) => ({
  type: ChannelTypes.RECEIVED_CHANNEL_RELATIONS,
  data: { channelRelation: relations },
});

export const receivedRelations = (relations: ById<Id[]>) => ({
  type: ChannelTypes.RECEIVED_RELATIONS,
  relations,
});

export const orderChannelRelations = (parentId: Id, previousId: Id | "", channelId: Id) => ({
  type: ChannelTypes.ORDER_CHANNEL_RELATIONS,
  parentId,
  previousId,
  channelId,
});

/** With "" or 0 as `previousId`, the child comes first. If it is null, undefined or not in the list, it comes last. */
export const insertChannelRelations = (parentId: Id, previousId: Id | 0 | null | undefined, id: Id) => ({
  type: ChannelTypes.INSERT_CHANNEL_RELATIONS,
  parentId,
  previousId,
  id,
});

export const removeChannelParents = (parentIds: Id[], childId: Id) => ({
  type: ChannelTypes.REMOVE_CHANNEL_PARENTS,
  data: { parentIds, childId },
});

export const receivedParentIdsInChannel = (map: ById<Id[]>) => ({
  type: ChannelTypes.RECEIVED_PARENT_IDS_IN_CHANNEL,
  parentIdsInChannel: map,
});

export const updatedParentIdsInChannel = (map: ById<Id[]>) => ({
  type: ChannelTypes.UPDATED_PARENT_IDS_IN_CHANNEL,
  parentIdsInChannel: map,
});

export const removedParentIdsInChannel = (channelIds: Id[]) => ({
  type: ChannelTypes.REMOVED_PARENT_IDS_IN_CHANNEL,
  channelIds,
});

export const receivedPostSummaries = (summaries: ChannelPostSummary[]) => ({
  type: ChannelTypes.RECEIVED_CHANNELS_SUMMARY,
  data: { postSummaries: summaries },
});

export const receivedChannelSummary = (summary: ChannelPostSummary) => ({
  type: ChannelTypes.RECEIVED_CHANNEL_SUMMARY,
  data: summary,
});

export const receivedPostChannelIds = (ids: Id[]) => ({ type: ChannelTypes.RECEIVED_POST_CHANNEL_IDS, ids });

export const addedPostChannelIds = (ids: Id[]) => ({ type: ChannelTypes.ADDED_POST_CHANNEL_IDS, ids });

export const pinnedPostChannelIds = (ids: Id[]) => ({ type: ChannelTypes.PINNED_POST_CHANNEL_IDS, ids });

export const coveredPostChannelIds = (ids: Id[]) => ({ type: ChannelTypes.COVERED_POST_CHANNEL_IDS, ids });

export const removedPostChannelIds = (ids: Id[]) => ({ type: ChannelTypes.REMOVED_POST_CHANNEL_IDS, ids });

export const receivedUnreadPostChannelIds = (ids: Id[]) => ({
  type: ChannelTypes.RECEIVED_UNREAD_POST_CHANNEL_IDS,
  ids,
});

export const coveredUnreadPostChannelIds = (ids: Id[]) => ({
  type: ChannelTypes.COVERED_UNREAD_POST_CHANNEL_IDS,
  ids,
});

export const receivedMentionPostChannelIds = (ids: Id[]) => ({
  type: ChannelTypes.RECEIVED_MENTION_POST_CHANNEL_IDS,
  ids,
});

export const coveredMentionPostChannelIds = (ids: Id[]) => ({
  type: ChannelTypes.COVERED_MENTION_POST_CHANNEL_IDS,
  ids,
});

export const resortPostChannelIds = () => ({ type: ChannelTypes.RESORT_POST_CHANNEL_IDS });

export const filterUnreadPostChannelIds = () => ({ type: ChannelTypes.FILTER_UNREAD_POST_CHANNEL_IDS });

export const filterMentionPostChannelIds = () => ({ type: ChannelTypes.FILTER_MENTION_POST_CHANNEL_IDS });

export const receivedTailOfChannelList = () => ({ type: ChannelTypes.RECEIVED_TAIL_OF_CHANNEL_LIST });

export const receivedTailOfUnreadList = () => ({ type: ChannelTypes.RECEIVED_TAIL_OF_UNREAD_LIST });

export const receivedTailOfMentionList = () => ({ type: ChannelTypes.RECEIVED_TAIL_OF_MENTION_LIST });

type Creators = typeof import("./actions");

export type ChannelsAction = ReturnType<Creators[keyof Creators]>;
