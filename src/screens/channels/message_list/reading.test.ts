import type { PostBlock } from "@/store/posts/types";

import {
  getUnreadAbove,
  getReadingPostId,
  getSeenIds,
  hasUnreadBelow,
  isContinued,
  needsNewer,
  needsOlder,
  type Direction,
} from "./reading";

const makeBlock = (order: number[], fields: Partial<PostBlock> = {}): PostBlock => ({
  order,
  newest: Math.max(0, ...order.filter((id) => id < 1000)),
  recent: true,
  oldest: false,
  ...fields,
});
const around = (above: number, below: number) => ({ above, below, height: 100 });

it.each<[string, number, number, Direction, boolean, boolean]>([
  ["just opened, not scrolled yet", 200, 0, undefined, false, true],
  ["scrolling up, far from the oldest post", 351, 500, "up", false, false],
  ["scrolling up, near the oldest post", 349, 500, "up", true, false],
  ["scrolling down, near the oldest post", 349, 500, "down", false, false],
  ["scrolling down, near the newest post", 500, 349, "down", false, true],
  ["a view that is not full", -20, 0, undefined, true, true],
])("loads ahead of the reader: %s", (_, above, below, direction, older, newer) => {
  const block = makeBlock([9, 8], { recent: false });
  expect(needsOlder(block, around(above, below), direction)).toBe(older);
  expect(needsNewer(block, around(above, below), direction)).toBe(newer);
  const whole = makeBlock([9, 8], { oldest: true });
  expect(needsOlder(whole, around(above, below), direction)).toBe(false);
  expect(needsNewer(whole, around(above, below), direction)).toBe(false);
});

it.each([
  ["between two rows in view", [8, 10], false, [8, 9, 10]],
  ["below the last row in view, at the newest end", [10], true, [10, 11]],
  ["none below the last row in view elsewhere", [10], false, [10]],
  ["in a group that has grown since", ["7-6", 8], false, [7, 6, 5, 8]],
  ["nothing in view yet", [], true, []],
])("counts rows without height as seen: %s", (_, inView, isAtLast, ids) => {
  expect(getSeenIds(["7-6-5", 8, 9, 10, 11], inView, isAtLast)).toEqual(ids);
});

it.each([
  ["older and newer posts were added", [12, 11, 10, 9, 8], true],
  ["a post is being sent", [-5, 10, 9], true],
  ["so many were added that there is a gap", [40, 39], false],
  ["all posts were removed", [], false],
])("tells whether changed posts continue the shown list: %s", (_, order, expected) => {
  expect(isContinued(makeBlock([10, 9]), makeBlock(order))).toBe(expected);
});

it("continues the list when the first post of a channel has been sent", () => {
  expect(isContinued(makeBlock([-5]), makeBlock([1]))).toBe(true);
});

it.each([
  ["at the newest posts", { recent: true }, [11, 12], true, 0],
  ["above them", { recent: true }, [10, 11], false, 10],
  ["at the end of a block that is not the newest", { recent: false }, [11, 12], true, 11],
  ["at posts that exist only on this device", { recent: true }, [1.8e12, -5], false, undefined],
])("remembers where the reader is: %s", (_, fields, postIds, isAtEnd, expected) => {
  expect(getReadingPostId(makeBlock([12, 11, 10], fields), { postIds, isAtEnd })).toBe(expected);
});

describe("unread posts outside the view", () => {
  const block = makeBlock([-5, 30, 29, 28, 27, 26, 25]);
  const view = { postIds: [27, 28], isAtEnd: false };

  it.each([
    [
      { earliestUnreadMentionPostId: 26, earliestUnreadPostId: 25 },
      { postId: 26, isMention: true },
    ],
    [
      { earliestUnreadMentionPostId: 29, earliestUnreadPostId: 25 },
      { postId: 25, isMention: false },
    ],
    [{ earliestUnreadPostId: 3 }, { postId: 3, isMention: false }],
    [{ earliestUnreadPostId: 27 }, undefined],
    [{}, undefined],
    [undefined, undefined],
  ])("above the view, the summary %j leads to %j", (summary, goal) => {
    expect(getUnreadAbove(summary && { channelId: "c", ...summary }, block, view)).toEqual(goal);
  });

  it.each([
    ["an unread post lies below", block, view, false, true],
    ["all is read", block, view, true, false],
    ["the reader follows the newest posts", block, { postIds: [30], isAtEnd: true }, false, false],
    [
      "the newest posts are in another block",
      makeBlock([30, 29], { recent: false }),
      { postIds: [30], isAtEnd: true },
      false,
      true,
    ],
  ])("below the view, a button leads to them if needed: %s", (_, shown, inView, read, expected) => {
    const summary = { channelId: "c", lastPost: { read } as never };
    expect(hasUnreadBelow(summary, shown, inView)).toBe(expected);
  });
});
