import type { Channel, ChannelPostSummary, Post } from "@/records/messaging";

import type { Action } from "../action";
import * as actions from "./actions";
import { reducer } from "./reducer";
import { receivedPostRecall } from "../posts/actions";

const reduce = (...list: Action[]) => list.reduce(reducer, undefined as never);

const channel = (id: string, last_post_id: number, fields: Partial<Channel> = {}) =>
  ({ id, last_post_id, type: "Task", ...fields }) as Channel;

/** A summary as the service may send it: without the counts that are 0. */
const summary = (channel_id: string, version: number, fields: Partial<ChannelPostSummary> = {}) =>
  ({ channel_id, version, ...fields }) as ChannelPostSummary;

describe("post summaries", () => {
  it("replaces a summary only by a later version", () => {
    const { summaries } = reduce(
      actions.receivedPostSummaries([summary("a", 2, { unread_count: 1 })]),
      actions.receivedPostSummaries([summary("a", 2), summary("b", 1), summary("b", 3), summary("b", 2)]),
      actions.receivedChannelSummary(summary("a", 1)),
    );
    expect(summaries).toMatchObject({ a: { version: 2, unread_count: 1 }, b: { version: 3 } });
  });

  it("marks a recalled post only if it is the last one of its channel", () => {
    const last_post = { id: 9, status: "Normal" } as Post;
    const stored = reduce(actions.receivedPostSummaries([summary("a", 2, { last_post })]));
    expect(reducer(stored, receivedPostRecall({ postId: 8, channelId: "a" }))).toBe(stored);
    const recalled = reducer(stored, receivedPostRecall({ postId: 9, channelId: "a" }));
    expect(recalled.summaries.a).toMatchObject(
      summary("a", 2, { last_post: { ...last_post, status: "Recall" } }),
    );
  });
});

describe("relations", () => {
  const tree = actions.receivedRelations({ top: ["a", "b", "c"], a: ["top2"], empty: [] });

  it.each([
    ["behind a sibling", "a", "new", ["a", "new", "b", "c"]],
    ["first", "", "new", ["new", "a", "b", "c"]],
    ["last", undefined, "new", ["a", "b", "c", "new"]],
    ["last when the sibling is unknown", "gone", "new", ["a", "b", "c", "new"]],
    ["at its new place", "c", "a", ["b", "c", "a"]],
  ])("inserts a child %s", (_, previousId, id, children) => {
    expect(reduce(tree, actions.insertChannelRelations("top", previousId, id)).relations.top).toEqual(
      children,
    );
  });

  it("inserts only under parents whose children are loaded", () => {
    const state = reduce(
      tree,
      actions.insertChannelRelations("empty", "a", "x"),
      actions.insertChannelRelations("unknown", "a", "x"),
    );
    expect(state.relations).toMatchObject({ empty: ["x"] });
    expect(state.relations).not.toHaveProperty("unknown");
  });

  it("moves a child, but not behind an unknown sibling", () => {
    const stored = reduce(tree);
    expect(reducer(stored, actions.orderChannelRelations("top", "", "c")).relations.top).toEqual([
      "c",
      "a",
      "b",
    ]);
    expect(reducer(stored, actions.orderChannelRelations("top", "gone", "c"))).toBe(stored);
  });

  it("removes deleted channels from the relations and summaries, but keeps their records", () => {
    const state = reduce(
      tree,
      actions.receivedChannelList([channel("a", 1)]),
      actions.receivedPostSummaries([summary("a", 1)]),
      actions.deleteChannels(["a"]),
    );
    expect(state.relations).toEqual({ top: ["b", "c"], empty: [] });
    expect(state.summaries).toEqual({});
    expect(state.channels).toHaveProperty("a");
  });
});

describe("lists of the message tab", () => {
  const channels = actions.receivedChannelList([
    channel("old", 1),
    channel("new", 9),
    channel("pinned", 5, { pinned: true }),
    channel("company", 0, { type: "Default" }),
    channel("silent", 0),
    channel("middle", 4),
  ]);
  const ids = ["old", "silent", "new", "gone", "pinned", "company", "middle", "old"];

  it("sorts channels by their newest post, with pinned ones first in the main list", () => {
    const state = reduce(
      channels,
      actions.coveredPostChannelIds(ids),
      actions.coveredUnreadPostChannelIds(ids),
      actions.resortPostChannelIds(),
    );
    expect(state.postedChannelIds).toEqual(["company", "pinned", "new", "silent", "middle", "old"]);
    expect(state.unreadPostedChannelIds).toEqual(["company", "new", "silent", "pinned", "middle", "old"]);
    expect(state.mentionPostedChannelIds).toBeNull();
    expect(reducer(state, actions.resortPostChannelIds())).toBe(state);
  });

  it("adds channels to a list only once it is loaded", () => {
    expect(reduce(actions.addedPostChannelIds(["a"])).postedChannelIds).toBeNull();
    const state = reduce(actions.receivedPostChannelIds([]), actions.addedPostChannelIds(["a"]));
    expect(state.postedChannelIds).toEqual(["a"]);
  });

  it("drops read channels from the unread list", () => {
    const state = reduce(
      actions.receivedPostSummaries([summary("read", 1), summary("unread", 1, { unread_count: 2 })]),
      actions.receivedUnreadPostChannelIds(["read", "unread", "unknown"]),
      actions.filterUnreadPostChannelIds(),
    );
    expect(state.unreadPostedChannelIds).toEqual(["unread", "unknown"]);
  });
});
