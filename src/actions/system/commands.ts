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

/** The slash commands; which of them are forbidden depends on the channel. */
export const getCommands = (channelId: Id) =>
  request(async (dispatch) => {
    const commands = fillRecord(await Client1.getCommands(channelId), [EMPTY.command]);
    dispatch(receivedCommands(commands));
    return commands;
  });

/**
 * Has the service carry out a command: `command` is the whole text as it was typed. Some write a message: without data
 * it has done so before, and its answer was lost.
 */
export function executeCommand(body: Parameters<typeof Client1.executeCommand>[0]) {
  // Read like an answer: the posts that are compared with it lack the marks of reading directions.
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
