import type { Id } from "@/records/common";

import { getObjectiveMemberIds } from "../objectives/selectors";
import { getTaskMemberIds } from "../tasks/members";
import type { RootState } from "../types";
import { getChannel } from "./selectors";

const NOBODY: Id[] = [];

/** Returns the members of a channel's task or objective; an empty list for other channels. */
export function getWorkMemberIds(state: RootState, channelId: Id) {
  const type = getChannel(state, channelId)?.type;
  if (type === "Task") return getTaskMemberIds(state, channelId);
  return type === "Objective" ? getObjectiveMemberIds(state, channelId) : NOBODY;
}
