import type { Action } from "../action";
import {
  ephemeralPostIds,
  flaggedPostIds,
  postDeleted,
  postFlagged,
  postRecall,
  receivedGroupPendingIds,
  receivedPostIds,
  receivedPostIdsAfter,
  receivedPostIdsBefore,
  receivedPosts,
  updatePosts,
} from "./actions";
import { reducer } from "./reducer";
import type { StoredPost } from "./types";

const me = "me";
const channel = "c";

const makePost = (id: number, fields: Partial<StoredPost> = {}): StoredPost => ({
  id,
  enterprise_id: "e",
  channel_id: channel,
  user_id: "someone",
  type: "custom_generic",
  message: `${id}`,
  props: {},
  create_at: id,
  update_at: 1,
  status: "Normal",
  read: true,
  ...fields,
});

const reduce = (...actions: Action[]) => actions.reduce(reducer, undefined as never);

/** From newest to oldest, both included. */
const range = (newest: number, oldest: number) =>
  Array.from({ length: newest - oldest + 1 }, (_, i) => newest - i);

const store = (ids: number[]) =>
  receivedPosts(
    ids.map((id) => makePost(id)),
    me,
  );

const newestPage = (ids: number[]) => [store(ids), receivedPostIdsBefore(channel, ids, 0, true, false)];

const pageBefore = (beforeId: number, ids: number[], oldest = false) => [
  store(ids),
  receivedPostIdsBefore(channel, ids, beforeId, false, oldest),
];

/** Adds a pending post as the composer does: the post is shown immediately, with the phone's time. */
const write = (pendingId: number, create_at: number, channel_id = channel) => [
  receivedPosts(
    [makePost(pendingId, { channel_id, pending_id: pendingId, user_id: me, create_at, status: "Init" })],
    "",
  ),
  ephemeralPostIds(channel_id, [pendingId]),
  receivedGroupPendingIds({ id: `${pendingId}`, pending_ids: [pendingId] }),
];

const answer = (id: number, pending_id: number) =>
  receivedPosts([makePost(id, { pending_id, user_id: me })], me);

const getBlocks = (state: ReturnType<typeof reduce>) =>
  state.postsInChannel[channel]!.map(({ order, recent, oldest }) => ({ order, recent, oldest }));
const recentOrder = (state: ReturnType<typeof reduce>) =>
  state.postsInChannel[channel]!.find((block) => block.recent)!.order;

it("takes only the unread count from a copy with the same update time", () => {
  const copy = (unread_count: number, read: boolean) =>
    receivedPosts([makePost(1, { unread_count, read })], me);
  expect(reduce(copy(2, true), copy(3, false)).posts[1]).toMatchObject({ unread_count: 3, read: true });
});

describe("post blocks", () => {
  const known = [...newestPage([90, 89, 88])];

  it("keeps a gap open despite a post written offline", () => {
    const back = [...known, ...write(-5, 1e6), ...newestPage(range(200, 171))];
    expect(getBlocks(reduce(...back))).toEqual([
      { order: [90, 89, 88], recent: false, oldest: false },
      { order: [-5, ...range(200, 171)], recent: true, oldest: false },
    ]);

    const filled = [171, 141, 111].flatMap((before) =>
      pageBefore(before, range(before - 1, Math.max(before - 30, 88))),
    );
    expect(getBlocks(reduce(...back, ...filled))).toEqual([
      { order: [-5, ...range(200, 88)], recent: true, oldest: false },
    ]);
  });

  it("keeps a gap open despite a post sent before the newest page arrived", () => {
    const state = reduce(...known, ...write(-5, 1e6), answer(200, -5), ...newestPage(range(201, 172)));
    expect(getBlocks(state)).toEqual([
      { order: [90, 89, 88], recent: false, oldest: false },
      { order: range(201, 172), recent: true, oldest: false },
    ]);
  });

  it("joins pages that share a post or overlap", () => {
    const older = pageBefore(88, [87, 86], true);
    const after = [store([92, 91]), receivedPostIdsAfter(channel, [92, 91], 90, true, false)];
    const around = [store([89, 88, 87]), receivedPostIds(channel, [89, 88, 87], false, false)];
    const state = reduce(...known, ...older, ...after, ...around);
    expect(getBlocks(state)).toEqual([{ order: range(92, 86), recent: true, oldest: true }]);
  });

  it("drops a deleted post, even without an event or when a late page has it", () => {
    const late = [store([90, 89, 88]), receivedPostIdsBefore(channel, [90, 89, 88], 0, true, false)];
    const state = reduce(...known, postDeleted(channel, 89), ...late);
    expect(recentOrder(state)).toEqual([90, 88]);
    expect(state.posts[89]).toBeUndefined();
    expect(recentOrder(reduce(...known, ...newestPage([91, 90, 88])))).toEqual([91, 90, 88]);
  });

  it("replaces a pending post with the sent one, which keeps its time", () => {
    const state = reduce(...known, ...write(-5, 50), ...write(-4, 51), answer(91, -5));
    expect(recentOrder(state)).toEqual([-4, 91, 90, 89, 88]);
    expect(state.posts[91]!.create_at).toBe(50);
    expect(state.posts[-5]).toBeUndefined();
  });

  it("keeps pending posts after the one sent before them", () => {
    const sending = [...known, ...write(-5, 1), ...write(-4, 2), ...write(-3, 3)];
    const after = [answer(91, -5), receivedPostIdsAfter(channel, [91], 90, true, false)];
    expect(recentOrder(reduce(...sending, ...after))).toEqual([-3, -4, 91, 90, 89, 88]);
  });

  it("sorts sent posts in the service's order, whatever the phone's clock says", () => {
    const sending = [...known, ...write(-5, 1), ...newestPage([91, 90, 89])];
    expect(recentOrder(reduce(...sending))).toEqual([91, -5, 90, 89, 88]);
    const answered = [...sending, answer(92, -5), ...newestPage([92, 91, 90])];
    expect(recentOrder(reduce(...answered))).toEqual([92, 91, 90, 89, 88]);
  });

  it("shows posts written before the newest page arrived", () => {
    const written = [...write(-5, 1), ...write(-4, 2), ...write(-3, 3, "other")];
    const around = [store([50]), receivedPostIds(channel, [50], false, false)];
    const state = reduce(...around, ...written, ...newestPage([90, 89]));
    expect(getBlocks(state)).toEqual([
      { order: [50], recent: false, oldest: false },
      { order: [-4, -5, 90, 89], recent: true, oldest: false },
    ]);
  });

  it("moves a sent post to the block with its neighbors", () => {
    const around = [store([201, 200, 199]), receivedPostIds(channel, [201, 200, 199], false, false)];
    expect(getBlocks(reduce(...known, ...write(-5, 1e6), answer(200, -5), ...around))).toEqual([
      { order: [90, 89, 88], recent: true, oldest: false },
      { order: [201, 200, 199], recent: false, oldest: false },
    ]);
  });

  it("lists a post only once if it seemed to have failed but comes with an older page", () => {
    const failed = [...write(-5, 1), ...newestPage([120, 119])];
    const page = [
      answer(117, -5),
      store([118]),
      receivedPostIdsBefore(channel, [118, 117], 119, false, false),
    ];
    expect(recentOrder(reduce(...known, ...failed, ...page))).toEqual([120, 119, 118, 117]);
  });

  it("keeps a local post where it was written", () => {
    const now = 1.8e12;
    const local = [receivedPosts([makePost(now)], ""), ephemeralPostIds(channel, [now])];
    const state = reduce(...known, ...local, ...newestPage([91, 90]), ...newestPage([300, 299]));
    expect(getBlocks(state)).toEqual([
      { order: [91, 90, 89, 88], recent: false, oldest: false },
      { order: [now, 300, 299], recent: true, oldest: false },
    ]);
    expect(recentOrder(reduce(...known, ...local, ...newestPage([91, 90])))).toEqual([91, now, 90, 89, 88]);
  });

  it("shows an empty channel as loaded and takes its first posts", () => {
    const empty = newestPage([]);
    expect(getBlocks(reduce(...empty))).toEqual([{ order: [], recent: true, oldest: false }]);
    const state = reduce(...empty, ...write(-5, 1), ...newestPage([1]));
    expect(getBlocks(state)).toEqual([{ order: [-5, 1], recent: true, oldest: false }]);
  });

  it("keeps only the recent block when all posts are deleted", () => {
    const state = reduce(
      ...newestPage([5]),
      ...newestPage([9]),
      postDeleted(channel, 5),
      postDeleted(channel, 9),
    );
    expect(getBlocks(state)).toEqual([{ order: [], recent: true, oldest: false }]);
  });

  const around = [store([50, 49]), receivedPostIds(channel, [50, 49], false, false)];
  it.each([
    ["the same page comes again", known, known],
    ["an empty page marks no end", around, [receivedPostIdsAfter(channel, [], 50, false, false)]],
  ])("changes nothing when %s", (_, pages, next) => {
    const state = reduce(...pages);
    const again = next.reduce(reducer, state);
    expect(again.posts).toBe(state.posts);
    expect(again.postsInChannel[channel]![0]).toBe(state.postsInChannel[channel]![0]);
  });
});

describe("posts", () => {
  it("replaces a stored post only with a later version", () => {
    const versions = [2, 2, 1, 3].map((update_at, i) => makePost(7, { update_at, message: `${i}` }));
    const messages = versions.map(
      (_, i) =>
        reduce(...versions.slice(0, i + 1).map((post) => receivedPosts([post], me))).posts[7]!.message,
    );
    expect(messages).toEqual(["0", "0", "0", "3"]);
  });

  it("merges changed fields into props and file", () => {
    const file = { id: 3, name: "a.txt", status: "Normal" as const };
    const stored = receivedPosts([makePost(7, { props: { a: 1, b: 1 }, file })], me);
    const change = updatePosts({
      7: { props: { b: 2 }, file: { ...file, name: "b.txt" } },
      8: { props: {} },
    });
    const { posts } = reduce(stored, change);
    expect(posts[7]).toMatchObject({ props: { a: 1, b: 2 }, file: { id: 3, name: "b.txt" } });
    expect(posts[8]).toBeUndefined();
  });

  it("lets the user edit a recalled text, not a recalled file", () => {
    const posts = receivedPosts([makePost(1), makePost(2, { type: "custom_file" })], me);
    const state = reduce(posts, postRecall(1), postRecall(2));
    expect([state.posts[1], state.posts[2]]).toMatchObject([
      { status: "Recall", editable: true },
      { status: "Recall", editable: false },
    ]);
  });

  it("adds to a channel's flagged posts only once they are loaded", () => {
    const flag = [store([5, 9]), postFlagged(channel, 9)];
    expect(reduce(...flag).flaggedIdsInChannel[channel]).toBeUndefined();
    expect(reduce(flaggedPostIds(channel, [5]), ...flag).flaggedIdsInChannel[channel]).toEqual([9, 5]);
  });
});
