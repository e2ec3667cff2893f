import { HOUR } from "@/constants/general";

import { calculateTaskOverdue, getBeforeToCloseKey } from "./taskViews";

test.each([
  [undefined, 0, "小时"],
  [-0.5, -1, "小时"],
  [5.9, 5, "小时"],
  [24, 1, "天"],
  [71, 2, "天"],
])("a task that was due %j hours ago is late by %j%s", (hours, count, unit) => {
  jest.useFakeTimers({ now: 1e12 });
  const end_at = hours && Date.now() - hours * HOUR;
  expect(calculateTaskOverdue({ end_at })).toEqual({ count, unit });
  jest.useRealTimers();
});

test.each([
  ["the row above is in another branch", "1-5", "1-5", "1-2"],
  ["the row above is deeper in another branch", "1-2-6", "1-2-6", "1-2-3"],
  ["the row above is the parent", "1-2-3-4", "1-2-3-4", undefined],
  ["the row is a root", "9", "9", undefined],
  ["the row is one of the first two", "1-2", "1-5", undefined],
  ["the row is not visible", "7", "1-5", undefined],
])("a branch of the task tree ends above a row or goes on: %s", (_, key, compared, beforeKey) => {
  const keys = ["1", "1-2", "1-2-3", "1-2-3-4", "1-2-6", "1-5", "9"];
  expect(getBeforeToCloseKey(key, compared, keys)).toEqual({
    beforeToClose: !!beforeKey,
    ...(beforeKey && { beforeKey }),
  });
});
