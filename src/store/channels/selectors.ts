import { createSelector } from "reselect";

import {
  getChannelDescendantByChannelRelationsAndParentId,
  getChannelRelationIds,
  getFirstParentsPath,
  getLeafChannelIds,
  getNodeRelationsSubset,
  getReverseRelations,
} from "@/domain/relations";
import type { Id } from "@/records/common";
import type { ChannelPostSummary } from "@/records/messaging";

import { getResultFromMapByIds, pickByIds } from "../dataHelpers";
import { stableListOptions } from "../stableListOptions";
import { getCurrentEnterpriseAllStaffs } from "../staffs/selectors";
import type { RootState } from "../types";
import { getAllMemberIdsByChannelIds } from "./members";

type Ids = Id[] | null | undefined;

const slice = (state: RootState) => state.entities.channels;
const idArgument = (_: RootState, id: Id) => id;
const idsArgument = (_: RootState, ids: Ids) => ids;

export const getChannels = (state: RootState) => slice(state).channels;
export const getChannel = (state: RootState, channelId: Id) => getChannels(state)[channelId];
export const getChannelMemberIdsById = (state: RootState, channelId: Id) =>
  getChannel(state, channelId)?.member_ids;

export const makeGetChannels = () =>
  createSelector(getChannels, idsArgument, getResultFromMapByIds, stableListOptions);

export const makeGetAllMemberIdsByChannelIds = () =>
  createSelector(getChannels, idsArgument, getAllMemberIdsByChannelIds, stableListOptions);

export const getPostSummary = (state: RootState) => slice(state).summaries;
export const getPostSummaryById = (state: RootState, channelId: Id) => getPostSummary(state)[channelId];

export const makeGetPostSummariesByIds = () => createSelector(getPostSummary, idsArgument, pickByIds);

/** The stored summaries, and the ids of the channels without one. */
export const makeGetChannelSummariesByIds = () =>
  createSelector(getPostSummary, idsArgument, (summaries, ids) => ({
    channelSummaries: getResultFromMapByIds(summaries, ids) ?? [],
    absentChannelIds: ids?.filter((id) => !summaries[id]) ?? [],
  }));

/** Returns the received summary unless the store has a later version: events and responses arrive in any order. */
export function getLatestSummary(state: RootState, received: ChannelPostSummary) {
  const stored = getPostSummaryById(state, received.channel_id);
  return stored && stored.version > received.version ? stored : received;
}

/** The lists of the message tab. Null until they are loaded. */
export const getPostChannelIds = (state: RootState) => slice(state).postedChannelIds;
export const getUnreadPostChannelIds = (state: RootState) => slice(state).unreadPostedChannelIds;
export const getMentionPostChannelIds = (state: RootState) => slice(state).mentionPostedChannelIds;
export const getPostedChannelEnd = (state: RootState) => slice(state).postedChannelEnd;
export const getUnreadPostedChannelEnd = (state: RootState) => slice(state).unreadPostedChannelEnd;
export const getMentionPostedChannelEnd = (state: RootState) => slice(state).mentionPostedChannelEnd;

export const getPostChannels = createSelector(
  getChannels,
  getPostChannelIds,
  getResultFromMapByIds,
  stableListOptions,
);

export const getChannelMembers = createSelector(
  getCurrentEnterpriseAllStaffs,
  getChannelMemberIdsById,
  (staffs, memberIds) => (memberIds ? getResultFromMapByIds(staffs, memberIds) : null),
  stableListOptions,
);

export const getChannelRelations = (state: RootState) => slice(state).relations;
export const getChannelRelationsByParentId = (state: RootState, parentId: Id) =>
  getChannelRelations(state)[parentId];
export const getParentIdsInChannel = (state: RootState, channelId: Id) =>
  slice(state).parentIdsInChannel[channelId];

export const getReverseChannelRelations = createSelector(getChannelRelations, getReverseRelations);
export const getReverseChannelRelationsByChildId = (state: RootState, childId: Id) =>
  getReverseChannelRelations(state)[childId];

export const makeGetChannelDescendantByParentId = () =>
  createSelector(
    getChannelRelations,
    idArgument,
    getChannelDescendantByChannelRelationsAndParentId,
    stableListOptions,
  );

export const getChannelDescendantByParentId = makeGetChannelDescendantByParentId();

/** The relations of the given ids and of all their descendants. */
export const makeGetChannelRelations = () =>
  createSelector(getChannelRelations, idsArgument, getNodeRelationsSubset);

export const makeGetLeafChannelIds = () =>
  createSelector(
    getChannelRelations,
    idArgument,
    (relations, id) => {
      const leafIds = new Set<Id>();
      getLeafChannelIds(relations, id, leafIds);
      return [...leafIds];
    },
    stableListOptions,
  );

export const makeGetChannelRelationIds = () =>
  createSelector(getChannelRelations, idArgument, getChannelRelationIds, stableListOptions);

export const makeGetOneParentsPath = () =>
  createSelector(
    getReverseChannelRelations,
    idsArgument,
    (reverse, ids) => ids && Object.fromEntries(ids.map((id) => [id, getFirstParentsPath(reverse, id)])),
  );
