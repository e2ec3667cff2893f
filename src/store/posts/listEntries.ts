import { isSystemPost } from "@/domain/posts";

import { isSameArray } from "../dataHelpers";
import type { StoredPost } from "./types";

/** An entry of a message list: the id of a post, or the ids of system posts under one heading, joined by "-". */
export type ListEntry = number | string;

type PostMap = Record<string, StoredPost | undefined>;

/**
 * Returns the entries of a block, newest first. Consecutive system posts that are read are grouped under one heading,
 * except for the posts in `unfoldedIds`.
 */
export function combinePostIds(
  posts: PostMap,
  order: readonly number[],
  unfoldedIds?: ReadonlySet<number>,
): ListEntry[] {
  const entries: ListEntry[] = [];
  let isInGroup = false;
  for (const id of order) {
    const post = posts[id];
    const isFoldable = !!post?.read && isSystemPost(post) && !unfoldedIds?.has(id);
    if (isFoldable && isInGroup) entries.push(`${entries.pop()}-${id}`);
    else entries.push(id);
    isInGroup = isFoldable;
  }
  return entries;
}

/** Returns the ids of an entry's posts, newest first. */
export const getPostIds = (entry: ListEntry): number[] =>
  typeof entry === "number" ? [entry] : entry.split("-").map(Number);

/**
 * Creates a function that returns the entries of one open message list, oldest first, and returns the same list while
 * nothing changes. System posts that were unread at first are never grouped, so that none collapses while the user
 * reads.
 */
export function makeGetListEntries() {
  const seenUnreadIds = new Set<number>();
  let previous: { posts?: PostMap; order?: readonly number[]; entries: ListEntry[] } = { entries: [] };

  return (posts: PostMap, order: readonly number[]): ListEntry[] => {
    if (posts === previous.posts && order === previous.order) return previous.entries;
    for (const id of order) {
      const post = posts[id];
      if (post && !post.read && isSystemPost(post)) seenUnreadIds.add(id);
    }
    const entries = combinePostIds(posts, order, seenUnreadIds).reverse();
    previous = { posts, order, entries: isSameArray(entries, previous.entries) ? previous.entries : entries };
    return previous.entries;
  };
}
