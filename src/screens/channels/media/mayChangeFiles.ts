import { isChannelDefaulted, isChannelObjective, isChannelTask } from "@/domain/channels";
import type { Id } from "@/records/common";
import { getChannel } from "@/store/channels/selectors";
import { isObjectiveMember } from "@/store/objectives/selectors";
import { isTaskMember } from "@/store/tasks/members";
import type { RootState } from "@/store/types";

/** Whether the user may rename and delete the files of a channel. In the company chat everybody may. */
export function mayChangeFiles(state: RootState, channelId: Id): boolean {
  const channel = getChannel(state, channelId);
  if (!channel) return false;
  if (isChannelTask(channel)) return isTaskMember(state, channelId);
  if (isChannelObjective(channel)) return isObjectiveMember(state, channelId);
  return isChannelDefaulted(channel);
}
