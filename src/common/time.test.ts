import {
  getInitTime,
  getTimestampOfTarget,
  getTimestampOfZero,
  getTimestampsOfZero,
  getYearEndTimestamp,
  sliceTimesIntoMonth,
  sliceTimestamp,
} from "./time";

const at = (text: string) => new Date(text).getTime();

test("days begin and years end in the device's time zone", () => {
  expect(getTimestampOfZero(at("2026-03-05T23:59:59.999"))).toBe(at("2026-03-05T00:00"));
  expect(getTimestampOfZero(at("2026-03-05T00:00"))).toBe(at("2026-03-05T00:00"));
  expect(getYearEndTimestamp(2024)).toBe(at("2024-12-31T23:59:59.999"));
});

test.each([
  [{}, "2026-03-05T12:34:56.789"],
  [{ hour: 0 }, "2026-03-05T00:34:56.789"],
  [{ minute: 0, second: 0, millisecond: 0 }, "2026-03-05T12:00:00.000"],
])("a time set to %j keeps its other parts", (parts, expected) => {
  expect(getTimestampOfTarget(at("2026-03-05T12:34:56.789"), parts)).toBe(at(expected));
});

test("the midnights of a period include both ends, also when the clocks change", () => {
  // In that night China's clocks were put forward.
  const [first, second, third] = ["1990-04-14T00:00", "1990-04-15T00:00", "1990-04-16T00:00"].map(at);
  expect(third! - second!).toBe(23 * 3600_000);
  expect(getTimestampsOfZero(at("1990-04-14T18:00"), at("1990-04-16T09:00"))).toEqual([first, second, third]);
  expect(getTimestampsOfZero(first!, first!)).toEqual([first]);
  expect(getTimestampsOfZero(second!, first!)).toEqual([]);
});

test("a period is cut into steps and months without gap or overlap", () => {
  expect(sliceTimestamp(0, 10, 4)).toEqual([
    { from: 0, to: 3 },
    { from: 4, to: 7 },
    { from: 8, to: 9 },
  ]);
  expect(sliceTimestamp(5, 5)).toEqual([]);
  expect(sliceTimestamp(-1, 5)).toEqual([]);

  // From the 31st, the next month must not be skipped.
  const [from, to] = [at("2026-01-31T10:00"), at("2026-03-15T18:00")];
  expect(sliceTimesIntoMonth(from, to)).toEqual([
    from,
    at("2026-02-01T00:00"),
    at("2026-03-01T00:00"),
    to + 1,
  ]);
  expect(sliceTimesIntoMonth(from, from)).toEqual([from, from + 1]);
  expect(sliceTimesIntoMonth(to, from)).toBeNull();
});

test.each([
  ["10:00", [9, 18]],
  ["17:59", [9, 18]],
  ["18:00", [33, 42]],
])("a task created at %s starts in the working hours", (now, hours) => {
  jest.useFakeTimers({ now: new Date(`2026-05-17T${now}:30`) });
  const { beginAt, endAt } = getInitTime();
  const midnight = new Date("2026-05-17T00:00").getTime();
  expect([beginAt, endAt].map((time) => (time - midnight) / 3600_000)).toEqual(hours);
  jest.useRealTimers();
});
