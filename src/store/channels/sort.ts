import type { ById, Id } from "@/records/common";
import type { Channel, ChannelPostSummary } from "@/records/messaging";

import { duplicateArray, getResultFromMapByIds } from "../dataHelpers";

type Ids = readonly Id[] | null | undefined;

/**
 * Sorts a channel list: first the company chat, then the pinned channels (if `pinnedFirst`), then the others.
 * Each group is sorted by the newest post, but channels without posts keep their positions. Ids without a record are
 * dropped.
 */
export function sortPostChannelIds(
  ids: Ids,
  channelMap: ById<Channel> | null | undefined,
  pinnedFirst = false,
): Id[] {
  const channels = getResultFromMapByIds(channelMap, ids && duplicateArray(ids)) ?? [];
  const groupOf = ({ type, pinned }: Channel) => (type === "Default" ? 0 : pinnedFirst && pinned ? 1 : 2);

  return [0, 1, 2].flatMap((number) => {
    const group = channels.filter((channel) => groupOf(channel) === number);
    const posted = group.filter((channel) => channel.last_post_id);
    posted.sort((a, b) => b.last_post_id - a.last_post_id);
    const sortedByPost = posted.values();
    return group.map((channel) => (channel.last_post_id ? sortedByPost.next().value! : channel).id);
  });
}

/** Keeps the channels whose count is not 0. Channels without a loaded summary are kept too: they may be unread. */
const filterBySummary = (
  ids: Ids,
  summaries: ById<ChannelPostSummary>,
  count: "unread_count" | "unread_mention_count",
) => (ids ?? []).filter((id) => !summaries[id] || summaries[id][count]);

export const filterUnreadPostChannelIds = (ids: Ids, summaries: ById<ChannelPostSummary>) =>
  filterBySummary(ids, summaries, "unread_count");

export const filterMentionPostChannelIds = (ids: Ids, summaries: ById<ChannelPostSummary>) =>
  filterBySummary(ids, summaries, "unread_mention_count");
