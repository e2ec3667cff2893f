import { combinePostIds, getPostIds, makeGetListEntries } from "./listEntries";
import type { StoredPost } from "./types";

/** Each post is a letter: a read or unread line of the system, or a text. Newest first. */
const makePosts = (kinds: string) => {
  const order = [...kinds].map((_, i) => 900 - i);
  const posts: Record<string, StoredPost> = {};
  [...kinds].forEach((kind, i) => {
    if (kind === "-") return;
    const type = kind === "t" ? "custom_generic" : "system_patch_channel";
    posts[order[i]!] = { id: order[i]!, type, read: kind !== "U" } as StoredPost;
  });
  return { posts, order };
};

it.each([
  ["trrrt", [900, "899-898-897", 896]],
  ["rUr", [900, 899, 898]],
  ["rrU", ["900-899", 898]],
  ["r-r", [900, 899, 898]],
  ["rrtrr", ["900-899", 898, "897-896"]],
  ["", []],
])("folds read lines that follow each other: %s", (kinds, expected) => {
  const { posts, order } = makePosts(kinds);
  expect(combinePostIds(posts, order)).toEqual(expected);
  expect(expected.flatMap(getPostIds)).toEqual(order);
});

it("keeps the lines that the reader has just read where they are", () => {
  const getEntries = makeGetListEntries();
  const { posts, order } = makePosts("UUrr");
  const entries = getEntries(posts, order);
  expect(entries).toEqual(["898-897", 899, 900]);
  const read = makePosts("rrrr").posts;
  expect(getEntries(read, order)).toBe(entries);
  expect(makeGetListEntries()(read, order)).toEqual(["900-899-898-897"]);
});
