import {
  batchLoadChannelMembersIfNeed,
  loadMentionPostChannelList,
  loadPostChannelList,
  loadPostSummaryList,
  loadUnreadPostChannelList,
} from "@/actions/messaging/channels";
import type { Result } from "@/common/result";
import { isChannelTask } from "@/domain/channels";
import {
  getChannel,
  getMentionPostChannelIds,
  getMentionPostedChannelEnd,
  getPostChannelIds,
  getPostedChannelEnd,
  getPostSummaryById,
  getUnreadPostChannelIds,
  getUnreadPostedChannelEnd,
} from "@/store/channels/selectors";
import { combineArrays } from "@/store/dataHelpers";
import { getTaskPath } from "@/store/tasks/selectors";
import type { RootState, Thunk } from "@/store/types";

/** The lists of the message tab: the loaded ids, whether the list is complete, and how to load the next page. */
export const channelLists = {
  total: { getIds: getPostChannelIds, getEnd: getPostedChannelEnd, loadPage: loadPostChannelList },
  unread: {
    getIds: getUnreadPostChannelIds,
    getEnd: getUnreadPostedChannelEnd,
    loadPage: loadUnreadPostChannelList,
  },
  mention: {
    getIds: getMentionPostChannelIds,
    getEnd: getMentionPostedChannelEnd,
    loadPage: loadMentionPostChannelList,
  },
};

export type ChannelList = (typeof channelLists)[keyof typeof channelLists];

/** Returns the ids of channels without a summary. The request for the summaries can fail after the page was loaded. */
const getIdsWithoutSummary = (state: RootState, { getIds }: ChannelList) =>
  (getIds(state) ?? []).filter((id) => !getPostSummaryById(state, id));

export const isFullyLoaded = (state: RootState, list: ChannelList) =>
  list.getEnd(state) && !getIdsWithoutSummary(state, list).length;

/** Loads the next page with its summaries, and retries the summaries that could not be loaded for earlier pages. */
export const loadNextPage =
  (list: ChannelList): Thunk<Promise<Result<unknown>>> =>
  async (dispatch, getState) => {
    const page = list.getEnd(getState()) ? { data: [] } : await dispatch(list.loadPage());
    if (page.error) return page;
    const idsToLoad = combineArrays(
      page.data.map(({ id }) => id),
      getIdsWithoutSummary(getState(), list),
    );
    return idsToLoad.length ? dispatch(loadPostSummaryList(idsToLoad)) : page;
  };

/** Returns the ids of tasks whose path of parent tasks is not in the store. Events remove stale paths. */
export const getIdsWithoutPath = (state: RootState, { getIds }: ChannelList) =>
  (getIds(state) ?? []).filter((id) => isChannelTask(getChannel(state, id)) && !getTaskPath(state, id));

/** Loads the members, whose avatars the rows show. */
export const loadRowMembers =
  (list: ChannelList): Thunk<void> =>
  (dispatch, getState) =>
    void dispatch(batchLoadChannelMembersIfNeed(list.getIds(getState()) ?? []));
