import type { ById, Id } from "@/records/common";
import type { Channel } from "@/records/messaging";

import { combineArrays } from "../dataHelpers";

export const mergeAllMemberIds = (memberIdsMap: Record<string, Id[] | null | undefined>) =>
  combineArrays(...Object.values(memberIdsMap));

/** Returns the members of the given channels that are stored, without duplicates; null if no ids are given. */
export const getAllMemberIdsByChannelIds = (channels: ById<Channel>, channelIds: Id[] | null | undefined) =>
  channelIds ? combineArrays(...channelIds.map((id) => channels[id]?.member_ids)) : null;

export const checkIfChannelMember = (channel: Channel | null | undefined, userId: Id) =>
  !!channel?.member_ids?.includes(userId);
