import { Client1 } from "@/client/client1";
import { ChannelClient, SearchClient } from "@/client/routes/messaging";
import { TaskTeamClient } from "@/client/routes/work";
import type { Result } from "@/common/result";
import { sliceTimestamp } from "@/common/time";
import { Channels } from "@/constants/domain";
import type { Id, Ms } from "@/records/common";
import type { Channel, ChannelPostSummary } from "@/records/messaging";
import type { StaffView } from "@/records/organisation";
import type { Action } from "@/store/action";
import { batchActions } from "@/store/batchActions";
import * as actions from "@/store/channels/actions";
import { addOwnChannels } from "@/store/channels/addOwnChannels";
import { getAllMemberIdsByChannelIds, mergeAllMemberIds } from "@/store/channels/members";
import {
  getChannel,
  getChannels,
  getMentionPostChannelIds,
  getPostChannelIds,
  getLatestSummary,
  getPostSummary,
  getPostSummaryById,
  getUnreadPostChannelIds,
} from "@/store/channels/selectors";
import { filterMentionPostChannelIds, filterUnreadPostChannelIds } from "@/store/channels/sort";
import { duplicateArray, sliceToLists } from "@/store/dataHelpers";
import { getCurrentEnterpriseId } from "@/store/enterprise/selectors";
import { EMPTY, fillRecord } from "@/store/fillRecords";
import type { RootState, Thunk } from "@/store/types";

import { fetchNextPage } from "../fetchNextPage";
import type { Loaded } from "../load";
import { load } from "../load";
import { getStaffListByUserIds, loadStaffViewsIfNeed } from "../organisation/staffs";
import { ask, change, changeParticipants, once, retryIfUnanswered, request } from "../request";

const { SIZE, SUMMARY_PAGE_SIZE } = Channels.ChannelsPage;

/** Returns the channels of a response, but keeps the last post ids that events have updated in the meantime. */
const withLastPosts = (state: RootState, channels: Channel[]) =>
  channels.map((channel) => {
    const { id = 0 } = getPostSummaryById(state, channel.id)?.last_post ?? {};
    // The service may omit `last_post_id`, which also makes this comparison false.
    return channel.last_post_id >= id ? channel : { ...channel, last_post_id: id };
  });

/** `eventState` is needed while missed events are applied: a copy of the state that already includes them. */
export const loadChannels = (channelIds: Id[], dispatchNow = true, eventState?: RootState) =>
  load(
    dispatchNow,
    async (getState) => {
      const channels = await ChannelClient.loadChannels(getCurrentEnterpriseId(getState()), channelIds);
      return withLastPosts(eventState ?? getState(), channels);
    },
    (channels) => [actions.receivedChannelList(channels)],
  );

/** Loads channels that are new to the user or have changed, and adds them to the lists of the message tab. */
export const loadOwnChannels = (channelIds: Id[]) =>
  request(async (dispatch, getState) => {
    const { data, error } = await dispatch(loadChannels(channelIds));
    if (error) throw error;
    // Those that the service leaves out were deleted, but can still be in the store.
    const receivedIds = data.map(({ id }) => id);
    dispatch(batchActions(addOwnChannels(getState(), receivedIds)));
    return data;
  });

export const loadChannel = (channelId: Id) =>
  request(async (dispatch, getState) => {
    const channel = await ChannelClient.loadChannel(getCurrentEnterpriseId(getState()), channelId);
    dispatch(actions.receivedChannelList(withLastPosts(getState(), [channel])));
    return channel;
  });

/** Returns the channel from the store, or loads it when it is missing there. */
export const loadChannelIfNeed =
  (channelId: Id): Thunk<Promise<Result<Channel>>> =>
  async (dispatch, getState) => {
    const channel = getChannel(getState(), channelId);
    return channel ? { data: channel } : dispatch(loadChannel(channelId));
  };

/** Loads unread counts and last posts. When one of the requests fails, nothing is stored. */
export const loadPostSummaryList =
  (channelIds: Id[], dispatchNow = true): Thunk<Promise<Loaded<ChannelPostSummary[]>>> =>
  async (dispatch) => {
    const result = await dispatch(
      load(
        dispatchNow,
        async (getState) => {
          const enterpriseId = getCurrentEnterpriseId(getState());
          const summaries: ChannelPostSummary[] = [];
          for (const ids of sliceToLists(channelIds, SUMMARY_PAGE_SIZE))
            summaries.push(...(await Client1.getPostSummaryList(enterpriseId, ids)));
          return summaries.map((summary) => getLatestSummary(getState(), summary));
        },
        (summaries) =>
          summaries.length
            ? [actions.receivedPostSummaries(summaries), actions.updateChannelsBySummaries(summaries)]
            : [],
      ),
    );
    if (result.data) void dispatch(getSimpleStaffsForSummaries(result.data));
    return result;
  };

/** Loads the staff records of the authors of the last posts. */
export const getSimpleStaffsForSummaries = (summaries: ChannelPostSummary[]) =>
  loadStaffViewsIfNeed(duplicateArray(summaries.flatMap(({ last_post }) => last_post?.user_id ?? [])));

// --- The lists of the message tab ---

/** Loads the next page of a list. `getLoadedIds` returns the stored ids that the service still counts in the list. */
const makeListLoader =
  (
    name: string,
    getLoadedIds: (state: RootState) => Id[] | null,
    fetchPage: (enterpriseId: Id, start: number, count: number) => Promise<Channel[]>,
    receivedIds: (ids: Id[]) => Action,
    receivedTail: () => Action,
  ) =>
  (count: number = SIZE) =>
    once(
      name,
      request(async (dispatch, getState) => {
        const { records: channels, isLast } = await fetchNextPage(
          count,
          () => getLoadedIds(getState()) ?? [],
          (start) => fetchPage(getCurrentEnterpriseId(getState()), start, count),
        );
        const ids = channels.map(({ id }) => id);
        const records = withLastPosts(getState(), channels);
        const list = [actions.receivedChannelList(records), receivedIds(ids), actions.resortPostChannelIds()];
        dispatch(batchActions(isLast ? [...list, receivedTail()] : list));
        return channels;
      }),
    );

export const loadPostChannelList = makeListLoader(
  "postChannelList",
  getPostChannelIds,
  ChannelClient.loadPostChannelList,
  actions.receivedPostChannelIds,
  actions.receivedTailOfChannelList,
);

export const loadUnreadPostChannelList = makeListLoader(
  "unreadPostChannelList",
  (state) => filterUnreadPostChannelIds(getUnreadPostChannelIds(state), getPostSummary(state)),
  ChannelClient.loadUnreadPostChannelList,
  actions.receivedUnreadPostChannelIds,
  actions.receivedTailOfUnreadList,
);

export const loadMentionPostChannelList = makeListLoader(
  "mentionPostChannelList",
  (state) => filterMentionPostChannelIds(getMentionPostChannelIds(state), getPostSummary(state)),
  ChannelClient.loadMentionPostChannelList,
  actions.receivedMentionPostChannelIds,
  actions.receivedTailOfMentionList,
);

/** Removes channels that have been read in the meantime from the unread and mention lists. */
export const cleanUnreadChannelList = () =>
  batchActions([actions.filterUnreadPostChannelIds(), actions.filterMentionPostChannelIds()]);

// --- Members ---

/** Loads the staff records of all members of these channels. */
export const batchLoadChannelMembersIfNeed =
  (channelIds: Id[]): Thunk<Promise<Result<StaffView[]>>> =>
  (dispatch, getState) =>
    dispatch(loadStaffViewsIfNeed(getAllMemberIdsByChannelIds(getChannels(getState()), channelIds) ?? []));

/** Starts to load the staff records of all listed members, without waiting for them. */
export const loadAllMemberIdsStaffs =
  (memberIdsMap: Parameters<typeof mergeAllMemberIds>[0]): Thunk<Promise<null>> =>
  async (dispatch, getState) => {
    const userIds = mergeAllMemberIds(memberIdsMap);
    if (userIds.length) void dispatch(getStaffListByUserIds(userIds, getCurrentEnterpriseId(getState())));
    return null;
  };

/** Loads the members' work hours for each day from `from` (inclusive) to `to` (exclusive). */
export const loadWorkHoursByUserIds = (memberIds: Id[], from: Ms, to: Ms) =>
  ask(async (enterpriseId) => {
    const weeks = sliceTimestamp(from, to).map((week) =>
      TaskTeamClient.loadWorkHoursByUserIds(enterpriseId, { member_ids: memberIds, ...week }),
    );
    return (await Promise.all(weeks)).flat();
  });

// --- Changes: events from the service update the store ---

/** "put" pins, "delete" unpins. */
export const channelPinned = (channelId: Id, method: "put" | "delete") =>
  change(`pinned/${channelId}`, () => ChannelClient.channelPinned(channelId, method));

/** "no_disturbing" mutes the channel. */
export const updateChannelDisturbing = (channelId: Id, value: "disturbing" | "no_disturbing") =>
  change(`disturbing/${channelId}`, () => ChannelClient.updateChannelDisturbing(channelId, value));

const changeMembers = (channelId: Id, send: () => Promise<unknown>) =>
  changeParticipants(`members/${channelId}`, send);

export const modifyChannelAdmin = (channelId: Id, userId: Id) =>
  changeMembers(channelId, () => ChannelClient.modifyChannelAdmin(channelId, userId));

export const addChannelMembers = (channelId: Id, userIds: Id[]) =>
  change(`members/${channelId}`, () => ChannelClient.addChannelMembers(channelId, userIds));

export const deleteChannelMembers = (channelId: Id, userIds: Id[]) =>
  changeMembers(channelId, () => ChannelClient.deleteChannelMembers(channelId, userIds));

export const joinChannel = (channelId: Id) =>
  once(`joinChannel/${channelId}`, retryIfUnanswered(ask(() => ChannelClient.joinChannel(channelId))));

export const searchChannels = (query: Parameters<typeof SearchClient.searchChannels>[1]) =>
  ask(async (enterpriseId) =>
    fillRecord(await SearchClient.searchChannels(enterpriseId, query), [EMPTY.channel]),
  );
