import { Client1 } from "@/client/client1";
import { parseJson } from "@/common/parse";
import { DefaultUserId } from "@/constants/general";
import { Types } from "@/constants/posts";
import type { Id } from "@/records/common";
import type { StaffView } from "@/records/organisation";
import { getChannelMemberIdsById, getChannelMembers } from "@/store/channels/selectors";
import { receivedCommands } from "@/store/commands/actions";
import { EMPTY, fillRecord } from "@/store/fillRecords";

import { createPostsOnce } from "../messaging/createPostsOnce";
import { createEphemeralPost } from "../messaging/pendingPosts";
import { loadStaffViewsIfNeed } from "../organisation/staffs";
import { ask, request } from "../request";

/** Loads the slash commands. Which of them are forbidden depends on the channel. */
export const getCommands = (channelId: Id) =>
  request(async (dispatch) => {
    const commands = fillRecord(await Client1.getCommands(channelId), [EMPTY.command]);
    dispatch(receivedCommands(commands));
    return commands;
  });

/**
 * Runs a slash command on the service; `command` is the whole text as it was typed. Some commands write a message. When
 * `data` is null, the message was written, but the response was lost.
 */
export function executeCommand(body: Parameters<typeof Client1.executeCommand>[0]) {
  // Parsed like a response, because the posts that it is compared with contain no marks for the reading direction.
  const { command, channel_id } = parseJson(JSON.stringify(body)) as typeof body;
  const input = command.split(" ").slice(1).join(" ").trim();
  return createPostsOnce({
    name: JSON.stringify(body),
    channelId: channel_id,
    send: ask(() => Client1.executeCommand(body)),
    isWritten: ({ message }) => !!input && message.trim() === input,
  });
}

// --- Answers of the assistant that only this device shows ---

export const createEphemeralViewAdminsPost = (channelId: Id, staffs: StaffView[]) =>
  createEphemeralPost(channelId, Types.CustomViewAdmin, "", { staffs }, DefaultUserId);

export const createEphemeralViewChannelMembersPost = (channelId: Id) =>
  request(async (dispatch, getState) => {
    await dispatch(loadStaffViewsIfNeed(getChannelMemberIdsById(getState(), channelId) ?? []));
    const staffs = getChannelMembers(getState(), channelId) ?? [];
    return dispatch(createEphemeralPost(channelId, Types.ViewChannelMember, "", { staffs }, DefaultUserId));
  });
