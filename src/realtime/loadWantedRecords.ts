import { loadChannels, loadPostSummaryList } from "@/actions/messaging/channels";
import { reloadPosts } from "@/actions/messaging/postPages";
import { getEnterprisePostSummaries } from "@/actions/messaging/postReading";
import { loadSingleDepartment } from "@/actions/organisation/departments";
import { loadStaffViewsIfNeed } from "@/actions/organisation/staffs";
import { retryUntilDone } from "@/actions/retryUntilDone";
import { loadSendingSummary } from "@/actions/work/notices";
import { loadObjectiveByYear, loadObjectiveDetails, loadObjectiveTree } from "@/actions/work/objectives";
import { loadTaskTrees } from "@/actions/work/tasks";
import type { Result } from "@/common/result";
import type { Id } from "@/records/common";
import type { Thunk } from "@/store/types";

/** What events can request besides their own changes, and how it is loaded. A new kind only needs an entry here. */
const loaders = {
  loadChannelIds: (ids) => [loadChannels(ids)],
  postSummaryChannelIds: (ids) => [loadPostSummaryList(ids)],
  needLoadMemberIds: (ids) => [loadStaffViewsIfNeed(ids)],
  departmentIds: (ids) => ids.map((id) => loadSingleDepartment(Number(id))),
  /** Tasks with all their descendants. */
  taskTreeIds: (ids) => [loadTaskTrees(ids)],
  /** Objectives with all their descendants. */
  objectiveTreeIds: (ids) => ids.map(loadObjectiveTree),
  /** Objectives without their descendants. */
  objectiveIds: (ids) => [loadObjectiveDetails(ids)],
  /** Years whose trees lack an objective. */
  objectiveYears: (years) => years.map((year) => loadObjectiveByYear(Number(year))),
  /** Enterprises whose unread totals have changed. */
  totalsOfEnterpriseIds: (ids) => [getEnterprisePostSummaries(ids)],
  /** Sendings whose reminder somebody has answered. They are reloaded for their unconfirmed counts. */
  recountedSendingIds: (ids) => [loadSendingSummary(ids.map(Number))],
  /** Posts of the user that others have read, each as "channel/post". They are reloaded for their unread counts. */
  recountedPosts(posts) {
    const byChannel: Record<Id, number[]> = {};
    for (const [channelId = "", postId] of posts.map((post) => post.split("/")))
      (byChannel[channelId] ??= []).push(Number(postId));
    return Object.entries(byChannel).map(([channelId, ids]) => reloadPosts(channelId, ids));
  },
} satisfies Record<string, (ids: Id[]) => Thunk<Promise<Result<unknown>>>[]>;

export type WantedIds = { [Kind in keyof typeof loaders]?: Id[] };

/** Loads what events have requested, both live and missed ones. */
export const loadWantedRecords =
  (wantedIds: WantedIds): Thunk<void> =>
  (dispatch) => {
    for (const kind of Object.keys(loaders) as (keyof WantedIds)[])
      if (wantedIds[kind]?.length)
        loaders[kind](wantedIds[kind]).forEach((load, index) => {
          void dispatch(retryUntilDone(load, `${kind}/${wantedIds[kind]}/${index}`));
        });
  };
