import { WebsocketEvents } from "@/constants/domain";
import { isChannelDefaulted } from "@/domain/channels";
import type { Id } from "@/records/common";
import type { Channel } from "@/records/messaging";
import type { Action } from "@/store/action";
import * as actions from "@/store/channels/actions";
import {
  getChannel,
  getChannelMemberIdsById,
  getPostChannelIds,
  getPostedChannelEnd,
} from "@/store/channels/selectors";
import { getCurrentEnterpriseId } from "@/store/enterprise/selectors";
import type { RootState } from "@/store/types";
import { getCurrentUserId } from "@/store/users/selectors";

import type { EventFamily, SyncEventResult, WebsocketMessage } from "../eventFamily";
import { changes, getEnterpriseIdOf, inCurrentEnterprise } from "../eventFamily";

interface ChannelData {
  channel_id: Id;
}

const handleSyncChannelUpdateEvent = ({
  data: { channel },
}: WebsocketMessage<{ channel: Channel }>): SyncEventResult => ({
  actions: [actions.updateChannels({ [channel.id]: channel })],
});

function handleSyncChannelQuitEvent(
  { data: { channel_id } }: WebsocketMessage<ChannelData>,
  state: RootState,
): SyncEventResult {
  const memberIds = getChannelMemberIdsById(state, channel_id);
  if (!memberIds) return {};
  const userId = getCurrentUserId(state);
  return {
    actions: [
      actions.updateChannels({ [channel_id]: { member_ids: memberIds.filter((id) => id !== userId) } }),
      actions.removedPostChannelIds([channel_id]),
    ],
  };
}

function handleSyncChannelPinnedEvent(
  message: WebsocketMessage<ChannelData & { pinned: boolean }>,
  state: RootState,
): SyncEventResult {
  const { channel_id: id, pinned } = message.data;
  // The event concerns only this user, so the service may leave out the enterprise.
  const enterpriseId = getEnterpriseIdOf(message);
  if (enterpriseId && enterpriseId !== getCurrentEnterpriseId(state)) return {};
  const channel = getChannel(state, id);
  const listedIds = getPostChannelIds(state);
  const updates: Action[] = [actions.updateChannels({ [id]: { pinned } }), actions.resortPostChannelIds()];

  if (pinned && !listedIds?.includes(id)) {
    return {
      actions: [actions.pinnedPostChannelIds([id]), ...updates],
      loadChannelIds: channel ? [] : [id],
      postSummaryChannelIds: [id],
    };
  }
  if (
    !pinned &&
    channel &&
    !isChannelDefaulted(channel) &&
    listedIds &&
    !getPostedChannelEnd(state) &&
    comesLast(state, listedIds, channel)
  ) {
    // The channel belongs on a later page of the list, and returns when that page is loaded.
    updates.unshift(actions.coveredPostChannelIds(listedIds.filter((other) => other !== id)));
  }
  return { actions: updates };
}

/** Whether the channel comes last when the list is sorted after the channel was unpinned. */
function comesLast(state: RootState, listedIds: Id[], channel: Channel) {
  let last: Channel | undefined;
  for (const id of listedIds) {
    const other = getChannel(state, id);
    if (!other || (id !== channel.id && (other.pinned || isChannelDefaulted(other)))) continue;
    if (other.last_post_id && other.last_post_id < channel.last_post_id) return false;
    last = other;
  }
  // Channels without posts keep their places, the others are sorted around them.
  return last?.last_post_id ? channel.last_post_id > 0 : last === channel;
}

/** Handles the user muting or unmuting a channel. */
function handleSyncChannelDisturbingEvent({
  data: { channel_id, disturbing },
}: WebsocketMessage<ChannelData & { disturbing: boolean }>): SyncEventResult {
  return { actions: [actions.updateChannels({ [channel_id]: { notify_props: { disturbing } } })] };
}

const getChannelId = (data: ChannelData) => data.channel_id;

export const channelEvents: EventFamily = {
  [WebsocketEvents.CHANNEL_UPDATE]: inCurrentEnterprise(
    handleSyncChannelUpdateEvent,
    ({ channel }) => channel.id,
  ),
  [WebsocketEvents.CHANNEL_QUIT]: changes(handleSyncChannelQuitEvent),
  [WebsocketEvents.CHANNEL_PINNED]: changes(handleSyncChannelPinnedEvent, getChannelId),
  [WebsocketEvents.CHANNEL_DISTURBING]: changes(handleSyncChannelDisturbingEvent, getChannelId),
};
