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
import type { Thunk } from "@/store/types";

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

/** The next page with its summaries, and the summaries that an earlier page has failed to get. */
export const loadNextPage =
  ({ getIds, getEnd, loadPage }: ChannelList): Thunk<Promise<Result<unknown>>> =>
  async (dispatch, getState) => {
    const page = getEnd(getState()) ? { data: [] } : await dispatch(loadPage());
    if (page.error) return page;
    const ids = getIds(getState())?.filter((id) => !getPostSummaryById(getState(), id));
    const wanted = combineArrays(
      page.data.map(({ id }) => id),
      ids,
    );
    return wanted.length ? dispatch(loadPostSummaryList(wanted)) : page;
  };

/** What the rows show besides the channels themselves: the members' faces and the tasks above. */
export const loadRowDetails =
  ({ getIds }: ChannelList): Thunk<void> =>
  (dispatch, getState) => {
    const ids = getIds(getState()) ?? [];
    void dispatch(batchLoadChannelMembersIfNeed(ids));
    void dispatch(loadTaskPathsIfNeed(ids.filter((id) => isChannelTask(getChannel(getState(), id)))));
  };
