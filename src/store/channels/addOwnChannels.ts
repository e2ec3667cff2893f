import type { Id } from "@/records/common";

import type { Action } from "../action";
import type { RootState } from "../types";
import * as actions from "./actions";
import { checkIfChannelMember } from "./members";
import {
  getChannel,
  getChannels,
  getMentionPostChannelIds,
  getMentionPostedChannelEnd,
  getPostChannelIds,
  getPostedChannelEnd,
  getPostSummary,
  getUnreadPostChannelIds,
  getUnreadPostedChannelEnd,
} from "./selectors";
import { filterMentionPostChannelIds, filterUnreadPostChannelIds, sortPostChannelIds } from "./sort";
import { getCurrentUserId } from "../users/selectors";

/**
 * Adds channels that have posts to the lists of the message tab, if the user is a member. Those that belong after the
 * loaded ones are left out, because they arrive with a later page.
 */
export function addOwnChannels(state: RootState, channelIds: Id[]): Action[] {
  const userId = getCurrentUserId(state);
  const summaries = getPostSummary(state);
  const ownIds = channelIds.filter((id) => checkIfChannelMember(getChannel(state, id), userId));
  if (!ownIds.length) return [];

  const add = (
    toAction: (ids: Id[]) => Action,
    list: Id[] | null,
    isComplete: boolean,
    ids: Id[],
    pinnedFirst = false,
  ) => {
    if (!list) return [];
    const sorted = sortPostChannelIds([...list, ...ids], getChannels(state), pinnedFirst);
    const loadedIds = new Set(list);
    const end = isComplete ? sorted.length : sorted.findLastIndex((id) => loadedIds.has(id)) + 1;
    return [toAction(sorted.slice(0, end))];
  };
  return [
    ...add(actions.coveredPostChannelIds, getPostChannelIds(state), getPostedChannelEnd(state), ownIds, true),
    ...add(
      actions.coveredUnreadPostChannelIds,
      getUnreadPostChannelIds(state),
      getUnreadPostedChannelEnd(state),
      filterUnreadPostChannelIds(ownIds, summaries),
    ),
    ...add(
      actions.coveredMentionPostChannelIds,
      getMentionPostChannelIds(state),
      getMentionPostedChannelEnd(state),
      filterMentionPostChannelIds(ownIds, summaries),
    ),
  ];
}
