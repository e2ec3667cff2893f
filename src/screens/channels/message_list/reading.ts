import type { SimplePostSummary } from "@/actions/messaging/postReading";
import { getPostIds, type ListEntry } from "@/store/posts/listEntries";
import type { PostBlock } from "@/store/posts/types";

/** How many heights of the list are kept loaded ahead of the reader. */
const PRELOADED_SCREENS = 3.5;

/** What lies beyond the view, in points. */
export interface Surroundings {
  above: number;
  below: number;
  height: number;
}

/** Towards older posts, or towards newer ones. */
export type Direction = "up" | "down" | undefined;

const fits = ({ above, below }: Surroundings) => above <= 0 && below <= 0;

/** Older posts are wanted when the reader comes near the first ones, and when the view has room left. */
export const needsOlder = (run: PostBlock, around: Surroundings, direction: Direction) =>
  !run.oldest && (fits(around) || (direction === "up" && around.above < PRELOADED_SCREENS * around.height));

export const needsNewer = (run: PostBlock, around: Surroundings, direction: Direction) =>
  !run.recent &&
  (around.below <= 0 || (direction === "down" && around.below < PRELOADED_SCREENS * around.height));

/** Posts that this device has put into the run stand outside the service's order. */
const isKnown = (id: number, run: PostBlock) => id > 0 && id <= run.newest;

export const getOldestId = (run: PostBlock) => run.order.findLast((id) => isKnown(id, run)) ?? 0;

/** Whether a list that showed `before` can go on with `after`: both lie in one stretch of the channel. */
export function isContinued(before: PostBlock | undefined, after: PostBlock | undefined) {
  if (!before?.order.length || !after?.order.length) return before?.order.length === after?.order.length;
  const oldest = getOldestId(before);
  return !oldest || (after.newest >= oldest && before.newest >= getOldestId(after));
}

/**
 * The posts of the rows that count as seen. Rows without height are never in view by themselves: they count with those
 * around them, at the end of the list with the last one.
 */
export function getSeenIds(rows: readonly ListEntry[], inView: readonly ListEntry[], isAtLast: boolean) {
  const find = (entry: ListEntry | undefined) => {
    const [id] = entry === undefined ? [] : getPostIds(entry);
    return rows.findLastIndex((row) => getPostIds(row)[0] === id);
  };
  const first = find(inView[0]);
  const last = isAtLast ? rows.length - 1 : find(inView.at(-1));
  return first < 0 ? [] : rows.slice(first, last + 1).flatMap(getPostIds);
}

/** What the reader sees of a run. */
export interface InView {
  postIds: number[];
  /** The newest posts are in view, or all but. */
  isAtEnd: boolean;
}

/**
 * The post by which the run is found again while the reader is somewhere in it; undefined when the view does not tell.
 * 0: the reader stays with the newest posts, also when so many come at once that they leave a gap.
 */
export const getPlace = (run: PostBlock, { postIds, isAtEnd }: InView): number | undefined =>
  run.recent && isAtEnd ? 0 : postIds.find((id) => isKnown(id, run));

export interface Goal {
  postId: number;
  isMention: boolean;
}

/** The unread post above the view that the reader is told of: the earliest mention before the earliest of all. */
export function getUnreadAbove(
  summary: SimplePostSummary | undefined,
  run: PostBlock,
  view: InView,
): Goal | undefined {
  const oldest = Math.min(...view.postIds.filter((id) => isKnown(id, run)));
  const isAbove = (postId: number | undefined) => !!postId && postId < oldest && oldest < Infinity;
  const { earliestUnreadMentionPostId: mention, earliestUnreadPostId: unread } = summary ?? {};
  if (isAbove(mention)) return { postId: mention!, isMention: true };
  if (isAbove(unread)) return { postId: unread!, isMention: false };
  return undefined;
}

export function hasUnreadBelow(summary: SimplePostSummary | undefined, run: PostBlock, view: InView) {
  const isNewestInView = run.recent && (view.isAtEnd || view.postIds.includes(run.order[0]!));
  return !!summary?.lastPost && !summary.lastPost.read && !isNewestInView;
}
