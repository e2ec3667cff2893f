import type { Id } from "@/records/common";
import type { Channel } from "@/records/messaging";

import { combineArrays } from "../dataHelpers";

export const mergeAllMemberIds = (memberIdsMap: Record<string, Id[] | null | undefined>) =>
  combineArrays(...Object.values(memberIdsMap));

export const checkIfChannelMember = (channel: Channel | null | undefined, userId: Id) =>
  !!channel?.member_ids?.includes(userId);
