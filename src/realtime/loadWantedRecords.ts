import { loadOwnChannels, loadPostSummaryList } from "@/actions/messaging/channels";
import { reloadPosts } from "@/actions/messaging/postPages";
import { getEnterprisePostSummaries } from "@/actions/messaging/postReading";
import { loadSingleDepartment } from "@/actions/organisation/departments";
import { loadStaffViewsIfNeed } from "@/actions/organisation/staffs";
import { runInOrder } from "@/actions/request";
import { retryUntilDone } from "@/actions/retryUntilDone";
import { loadSendingSummary } from "@/actions/work/notices";
import { loadObjectiveByYear, loadObjectiveDetails, loadObjectiveTree } from "@/actions/work/objectives";
import { loadTaskTrees } from "@/actions/work/tasks";
import { endsWithin } from "@/common/endsWithin";
import { hasFinalResult, isPermanentError, type Result } from "@/common/result";
import { SECOND } from "@/constants/general";
import type { Id } from "@/records/common";
import { getEnterpriseVisit } from "@/store/enterprise/selectors";
import type { RootState, Thunk } from "@/store/types";
import { getCurrentUserId } from "@/store/users/selectors";

type Load = Thunk<Promise<Result<unknown>>>;

/**
 * Requests records together. If the service refuses them, each half is requested again, because one refused record must
 * not hide the others.
 */
const loadAccepted =
  (load: (ids: Id[]) => Load, ids: Id[]): Load =>
  async (dispatch) => {
    const result = await dispatch(load(ids));
    if (ids.length === 1 || !result.error || !isPermanentError(result.error)) return result;
    const middle = Math.ceil(ids.length / 2);
    const halves = [ids.slice(0, middle), ids.slice(middle)];
    const results = await Promise.all(halves.map((half) => dispatch(loadAccepted(load, half))));
    return results.find((half) => !hasFinalResult(half)) ?? { data: true };
  };

/** What events can request besides their own changes, and how it is loaded. A new kind only needs an entry here. */
const loaders = {
  loadChannelIds: (ids) => [loadAccepted(loadOwnChannels, ids)],
  postSummaryChannelIds: (ids) => [loadAccepted(loadPostSummaryList, ids)],
  needLoadMemberIds: (ids) => [loadStaffViewsIfNeed(ids)],
  departmentIds: (ids) => ids.map((id) => loadSingleDepartment(Number(id))),
  /** Tasks with all their descendants. */
  taskTreeIds: (ids) => [loadAccepted(loadTaskTrees, ids)],
  /** Objectives with all their descendants, one after another: a response makes requests that run beside it repeat. */
  objectiveTreeIds: (ids) => ids.map((id) => runInOrder("objectiveTrees", loadObjectiveTree(id), MAX_WAIT)),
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
} satisfies Record<string, (ids: Id[]) => Load[]>;

export type WantedIds = { [Kind in keyof typeof loaders]?: Id[] };

/** How long a request that fails or hangs can hold back the next one of its kind. */
const MAX_WAIT = 2 * SECOND;

/** What events have requested of one kind. */
interface Queue {
  /** The result of `getOwner`. When it changes, what waits is dropped, and not requested from the next enterprise. */
  owner: unknown;
  waitingIds: Set<Id>;
  /** The ids of running requests. They are requested again only afterwards, because the older response could come last. */
  loadingIds: Set<Id>;
  /** Whether all further requests wait for the current one. */
  isBusy: boolean;
}

const queues: { [Kind in keyof WantedIds]?: Queue } = {};

/** Identifies the visit to an enterprise or, for the unread totals, which stay after a switch, the user. */
const getOwner = (kind: keyof WantedIds, state: RootState) =>
  kind === "totalsOfEnterpriseIds" ? getCurrentUserId(state) : getEnterpriseVisit(state);

/**
 * Loads what events have requested, both live and missed ones. During a request, further ids of its kind wait for the
 * next one: hundreds of requests at once, such as after a colleague's work was handed over, would block the app.
 */
export const loadWantedRecords =
  (wantedIds: WantedIds): Thunk<void> =>
  (dispatch, getState) => {
    for (const kind of Object.keys(loaders) as (keyof WantedIds)[]) {
      if (!wantedIds[kind]?.length) continue;
      const owner = getOwner(kind, getState());
      if (queues[kind]?.owner !== owner)
        queues[kind] = { owner, waitingIds: new Set(), loadingIds: new Set(), isBusy: false };
      for (const id of wantedIds[kind]) queues[kind].waitingIds.add(id);
      void dispatch(loadNext(kind, queues[kind]));
    }
  };

const loadNext =
  (kind: keyof WantedIds, queue: Queue): Thunk<Promise<void>> =>
  async (dispatch, getState) => {
    const { owner, waitingIds, loadingIds } = queue;
    const ids = [...waitingIds].filter((id) => !loadingIds.has(id));
    const hasLeft = () => getOwner(kind, getState()) !== owner;
    if (queue.isBusy || !ids.length || hasLeft()) return;
    for (const id of ids) {
      waitingIds.delete(id);
      loadingIds.add(id);
    }
    queue.isBusy = true;
    // The pause before a retry can end in the next enterprise.
    const loads = loaders[kind](ids).map((load) =>
      dispatch(retryUntilDone(async () => (hasLeft() ? { data: true } : dispatch(load)))),
    );
    const isOver = Promise.all(loads).then(() => ids.forEach((id) => loadingIds.delete(id)));
    await endsWithin(MAX_WAIT, isOver);
    queue.isBusy = false;
    void dispatch(loadNext(kind, queue));
    // During a slow request, events may have wanted its ids again.
    await isOver;
    void dispatch(loadNext(kind, queue));
  };
