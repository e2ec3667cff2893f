import {
  batchLoadChannelMembersIfNeed,
  loadMentionPostChannelList,
  loadPostChannelList,
  loadPostSummaryList,
  loadUnreadPostChannelList,
} from "@/actions/messaging/channels";
import { loadTaskPathsIfNeed } from "@/actions/work/tasks";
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

/** The lists of the message tab: the ids that are loaded, whether these are all, and how the next page comes. */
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

/** A page may have come without its summaries. */
const getIdsWithoutSummary = (state: RootState, { getIds }: ChannelList) =>
  (getIds(state) ?? []).filter((id) => !getPostSummaryById(state, id));

export const isFullyLoaded = (state: RootState, list: ChannelList) =>
  list.getEnd(state) && !getIdsWithoutSummary(state, list).length;

/** The next page with its summaries, and the summaries that an earlier page has failed to get. */
export const loadNextPage =
  (list: ChannelList): Thunk<Promise<Result<unknown>>> =>
  async (dispatch, getState) => {
    const page = list.getEnd(getState()) ? { data: [] } : await dispatch(list.loadPage());
    if (page.error) return page;
    const wanted = combineArrays(
      page.data.map(({ id }) => id),
      getIdsWithoutSummary(getState(), list),
    );
    return wanted.length ? dispatch(loadPostSummaryList(wanted)) : page;
  };

/** Those of the tasks whose parents the store lacks. Events take away what they have made wrong. */
export const getIdsWithoutPath = (state: RootState, { getIds }: ChannelList) =>
  (getIds(state) ?? []).filter((id) => isChannelTask(getChannel(state, id)) && !getTaskPath(state, id));

/** What the rows show besides the channels themselves: the members' faces and the tasks above. */
export const loadRowDetails =
  (list: ChannelList): Thunk<void> =>
  (dispatch, getState) => {
    void dispatch(batchLoadChannelMembersIfNeed(list.getIds(getState()) ?? []));
    void dispatch(loadTaskPathsIfNeed(getIdsWithoutPath(getState(), list)));
  };
