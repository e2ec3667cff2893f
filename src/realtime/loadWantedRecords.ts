import { loadChannels, loadPostSummaryList } from "@/actions/messaging/channels";
import { reloadPosts } from "@/actions/messaging/postPages";
import { getEnterprisePostSummaries } from "@/actions/messaging/postReading";
import { loadStaffViewsIfNeed } from "@/actions/organisation/staffs";
import { retryUntilDone } from "@/actions/retryUntilDone";
import { loadObjectiveDetails, loadObjectiveTree } from "@/actions/work/objectives";
import type { Result } from "@/common/result";
import type { Id } from "@/records/common";
import type { Thunk } from "@/store/types";

/** What events can ask for beside their own changes, and how it is loaded. A new kind is one more entry. */
const loads = {
  loadChannelIds: (ids) => [loadChannels(ids)],
  postSummaryChannelIds: (ids) => [loadPostSummaryList(ids)],
  needLoadMemberIds: (ids) => [loadStaffViewsIfNeed(ids)],
  /** Objectives with all below them. */
  objectiveTreeIds: (ids) => ids.map(loadObjectiveTree),
  /** Only the records of objectives. */
  objectiveIds: (ids) => [loadObjectiveDetails(ids)],
  /** Companies whose unread totals have changed. */
  totalsOfEnterpriseIds: (ids) => [getEnterprisePostSummaries(ids)],
  /** Posts of the user that others have read, each as "channel/post": how many have not is asked for. */
  recountedPosts(posts) {
    const byChannel: Record<Id, number[]> = {};
    for (const [channelId = "", postId] of posts.map((post) => post.split("/")))
      (byChannel[channelId] ??= []).push(Number(postId));
    return Object.entries(byChannel).map(([channelId, ids]) => reloadPosts(channelId, ids));
  },
} satisfies Record<string, (ids: Id[]) => Thunk<Promise<Result<unknown>>>[]>;

export type WantedIds = { [Kind in keyof typeof loads]?: Id[] };

/** Whether the events are live or were missed. */
export const loadWantedRecords =
  (wanted: WantedIds): Thunk<void> =>
  (dispatch) => {
    for (const kind of Object.keys(loads) as (keyof WantedIds)[])
      if (wanted[kind]?.length)
        loads[kind](wanted[kind]).forEach((load, index) => {
          void dispatch(retryUntilDone(load, `${kind}/${wanted[kind]}/${index}`));
        });
  };
