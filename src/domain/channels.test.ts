import { HOUR } from "@/constants/general";

import { getChannelHours } from "./channels";

test.each([
  [1, 1 + HOUR, 1],
  [1, 1.5 * HOUR, 1],
  [HOUR, HOUR - 1, 0],
  [5 * HOUR, HOUR, 0],
  [0, HOUR, 0],
  [HOUR, undefined, 0],
])("a channel from %s to %s lasts %s whole hours", (beginAt, endAt, hours) => {
  expect(getChannelHours(beginAt, endAt)).toBe(hours);
});
