import type { SimplePostSummary } from "@/actions/messaging/postReading";
import { getPostIds, type ListEntry } from "@/store/posts/listEntries";
import type { PostBlock } from "@/store/posts/types";

/** How far ahead of the user posts are loaded, as a multiple of the list's height. */
const PRELOADED_SCREENS = 3.5;

/** The length of the content above and below the view, and the height of the view, in points. */
export interface Surroundings {
  above: number;
  below: number;
  height: number;
}

/** The scroll direction: up towards older posts, or down towards newer ones. */
export type Direction = "up" | "down" | undefined;

const fitsView = ({ above, below }: Surroundings) => above <= 0 && below <= 0;

/** Returns whether to load older posts: when the user gets close to the oldest ones, or when the view is not full. */
export const needsOlder = (block: PostBlock, around: Surroundings, direction: Direction) =>
  !block.oldest &&
  (fitsView(around) || (direction === "up" && around.above < PRELOADED_SCREENS * around.height));

export const needsNewer = (block: PostBlock, around: Surroundings, direction: Direction) =>
  !block.recent &&
  (around.below <= 0 || (direction === "down" && around.below < PRELOADED_SCREENS * around.height));

/** Returns false for posts that this device has added to the block, because they are outside the service's order. */
const isKnown = (id: number, block: PostBlock) => id > 0 && id <= block.newest;

export const getOldestId = (block: PostBlock) => block.order.findLast((id) => isKnown(id, block)) ?? 0;

/** Returns whether a list that showed `before` can continue with `after`, that is, whether the two blocks overlap. */
export function isContinued(before: PostBlock | undefined, after: PostBlock | undefined) {
  if (!before?.order.length || !after?.order.length) return before?.order.length === after?.order.length;
  const oldest = getOldestId(before);
  return !oldest || (after.newest >= oldest && before.newest >= getOldestId(after));
}

/**
 * Returns the posts of the rows that count as seen. The list never reports rows without height as viewable, so they
 * count as seen together with the rows around them, or with the last row at the end of the list.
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

/** The part of a block that is in view. */
export interface InView {
  postIds: number[];
  /** Whether the newest posts are in view or almost in view. */
  isAtEnd: boolean;
}

/**
 * Returns a post that identifies the block in which the user is reading, or undefined when no such post is in view.
 * Returns 0 when the user stays at the newest posts, even if so many arrive at once that there is a gap before them.
 */
export const getReadingPostId = (block: PostBlock, { postIds, isAtEnd }: InView): number | undefined =>
  block.recent && isAtEnd ? 0 : postIds.find((id) => isKnown(id, block));

export interface UnreadTarget {
  postId: number;
  isMention: boolean;
}

/** Returns the unread post above the view to point to: the earliest mention, or else the earliest unread post. */
export function getUnreadAbove(
  summary: SimplePostSummary | undefined,
  block: PostBlock,
  view: InView,
): UnreadTarget | undefined {
  const oldest = Math.min(...view.postIds.filter((id) => isKnown(id, block)));
  const isAbove = (postId: number | undefined) => !!postId && postId < oldest && oldest < Infinity;
  const { earliestUnreadMentionPostId: mention, earliestUnreadPostId: unread } = summary ?? {};
  if (isAbove(mention)) return { postId: mention!, isMention: true };
  if (isAbove(unread)) return { postId: unread!, isMention: false };
  return undefined;
}

export function hasUnreadBelow(summary: SimplePostSummary | undefined, block: PostBlock, view: InView) {
  const isNewestInView = block.recent && (view.isAtEnd || view.postIds.includes(block.order[0]!));
  return !!summary?.lastPost && !summary.lastPost.read && !isNewestInView;
}
