import { combinePostIds, getPostIds, makeGetListEntries } from "./listEntries";
import type { StoredPost } from "./types";

/** Each letter is a post, newest first: a read (r) or unread (U) system post, a text (t), or a missing post (-). */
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
])("folds consecutive read system posts: %s", (kinds, expected) => {
  const { posts, order } = makePosts(kinds);
  expect(combinePostIds(posts, order)).toEqual(expected);
  expect(expected.flatMap(getPostIds)).toEqual(order);
});

it("does not fold system posts that have just been read", () => {
  const getEntries = makeGetListEntries();
  const { posts, order } = makePosts("UUrr");
  const entries = getEntries(posts, order);
  expect(entries).toEqual(["898-897", 899, 900]);
  const read = makePosts("rrrr").posts;
  expect(getEntries(read, order)).toBe(entries);
  expect(makeGetListEntries()(read, order)).toEqual(["900-899-898-897"]);
});
