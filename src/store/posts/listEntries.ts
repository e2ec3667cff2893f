import { isSystemPost } from "@/domain/posts";

import { isSameArray } from "../dataHelpers";
import type { StoredPost } from "./types";

/** What stands in one place of a message list: a post, or the ids of system posts under one heading, joined by "-". */
export type ListEntry = number | string;

type PostMap = Record<string, StoredPost | undefined>;

/**
 * The entries of a run, newest first: system posts that follow each other and are read stand under one heading.
 * `apart` are those that keep their own places.
 */
export function combinePostIds(
  posts: PostMap,
  order: readonly number[],
  apart?: ReadonlySet<number>,
): ListEntry[] {
  const entries: ListEntry[] = [];
  let isInGroup = false;
  for (const id of order) {
    const post = posts[id];
    const isFoldable = !!post?.read && isSystemPost(post) && !apart?.has(id);
    if (isFoldable && isInGroup) entries.push(`${entries.pop()}-${id}`);
    else entries.push(id);
    isInGroup = isFoldable;
  }
  return entries;
}

/** The posts of an entry, newest first. */
export const getPostIds = (entry: ListEntry): number[] =>
  typeof entry === "number" ? [entry] : entry.split("-").map(Number);

/**
 * The entries of one open message list, oldest first; the same list comes back while nothing in it changed. What was
 * unread when it was first seen here keeps its own place: nothing may fold up under the reader's eyes.
 */
export function makeGetListEntries() {
  const apart = new Set<number>();
  let known: { posts?: PostMap; order?: readonly number[]; entries: ListEntry[] } = { entries: [] };

  return (posts: PostMap, order: readonly number[]): ListEntry[] => {
    if (posts === known.posts && order === known.order) return known.entries;
    for (const id of order) {
      const post = posts[id];
      if (post && !post.read && isSystemPost(post)) apart.add(id);
    }
    const entries = combinePostIds(posts, order, apart).reverse();
    known = { posts, order, entries: isSameArray(entries, known.entries) ? known.entries : entries };
    return known.entries;
  };
}
