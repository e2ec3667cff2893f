import { WebsocketEvents } from "@/constants/domain";
import type { Id } from "@/records/common";
import type { Channel } from "@/records/messaging";
import type { Action } from "@/store/action";
import * as actions from "@/store/channels/actions";
import {
  getChannel,
  getChannelMemberIdsById,
  getChannels,
  getPostChannelIds,
  getPostedChannelEnd,
} from "@/store/channels/selectors";
import { sortPostChannelIds } from "@/store/channels/sort";
import type { RootState } from "@/store/types";
import { getCurrentUserId } from "@/store/users/selectors";

import type { EventFamily, SyncEventResult, WebsocketMessage } from "../eventFamily";
import { changes, isOfCurrentEnterprise } from "../eventFamily";

interface ChannelData {
  channel_id: Id;
}

function handleSyncChannelUpdateEvent(
  message: WebsocketMessage<{ channel: Channel }>,
  state: RootState,
): SyncEventResult {
  const { channel } = message.data;
  if (!isOfCurrentEnterprise(message, state)) return {};
  return { actions: [actions.updateChannels({ [channel.id]: channel })] };
}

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
  if (!isOfCurrentEnterprise(message, state)) return {};
  const channel = getChannel(state, id);
  const listedIds = getPostChannelIds(state);
  const changed: Action[] = [actions.updateChannels({ [id]: { pinned } }), actions.resortPostChannelIds()];

  if (pinned && listedIds && !listedIds.includes(id)) {
    return {
      actions: [actions.pinnedPostChannelIds([id]), ...changed],
      missingChannelIds: channel ? [] : [id],
      postSummaryChannelIds: [id],
    };
  }
  if (!pinned && channel && listedIds && !getPostedChannelEnd(state)) {
    const channelMap = { ...getChannels(state), [id]: { ...channel, pinned } };
    changed.unshift(actions.coveredPostChannelIds(sortAndFilterChannelIds(listedIds, channelMap, id)));
  }
  return { actions: changed };
}

/** A channel that comes last in a list with more to load has its place on a later page, and comes back with it. */
function sortAndFilterChannelIds(ids: Id[], channelMap: ReturnType<typeof getChannels>, channelId: Id) {
  const sorted = sortPostChannelIds(ids, channelMap, true);
  return sorted.at(-1) === channelId ? sorted.slice(0, -1) : sorted;
}

/** The user lets the channel notify him, or mutes it. */
function handleSyncChannelDisturbingEvent({
  data: { channel_id, disturbing },
}: WebsocketMessage<ChannelData & { disturbing: boolean }>): SyncEventResult {
  return { actions: [actions.updateChannels({ [channel_id]: { notify_props: { disturbing } } })] };
}

const getChannelId = (data: ChannelData) => data.channel_id;

export const channelEvents: EventFamily = {
  [WebsocketEvents.CHANNEL_UPDATE]: changes(handleSyncChannelUpdateEvent, ({ channel }) => channel.id),
  [WebsocketEvents.CHANNEL_QUIT]: changes(handleSyncChannelQuitEvent),
  [WebsocketEvents.CHANNEL_PINNED]: changes(handleSyncChannelPinnedEvent, getChannelId),
  [WebsocketEvents.CHANNEL_DISTURBING]: changes(handleSyncChannelDisturbingEvent, getChannelId),
};
