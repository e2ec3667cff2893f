import * as dates from "@/common/dates";

const at = (text: string) => new Date(text).getTime();

beforeEach(() => jest.useFakeTimers().setSystemTime(at("2026-01-01T09:30:00")));
afterEach(() => jest.useRealTimers());

test.each([
  ["2026-01-01T00:01:00", "00:01", "00:01"],
  ["2026-01-02T08:00:00", "08:00", "08:00"],
  ["2025-12-31T23:59:00", "2025-12-31 23:59", "2025-12-31"],
])("post time of %s", (time, long, short) => {
  expect(dates.getPostTime(at(time))).toBe(long);
  expect(dates.getPostTimeShortly(at(time))).toBe(short);
});

test("an earlier day of this year shows without the year", () => {
  jest.setSystemTime(at("2026-05-02T00:00:00"));
  expect(dates.getPostTime(at("2026-05-01T23:59:59"))).toBe("05-01 23:59");
});

test.each([
  [0, "00:00:00"],
  [65.4, "00:01:05"],
  [99999, "27:46:39"],
  [360000, "100:00:00"],
  [-5, -5],
])("duration of %s seconds", (duration, text) => expect(dates.formatDuration(duration)).toBe(text));

test("months end on their last day", () => {
  expect(dates.addMonthTime(at("2026-01-31T08:15:00"), 1)).toBe(at("2026-02-28T08:15:00"));
  expect(dates.addMonthTime(at("2026-03-31T08:15:00"), -1)).toBe(at("2026-02-28T08:15:00"));
});

test("the latest months, newest first", () => {
  const starts = ["2026-05-01", "2026-04-01", "2026-03-01"].map((day) => at(`${day}T00:00:00`));
  expect(dates.getLatestDays(at("2026-05-15T12:00:00"), "month", 3)).toEqual(starts);
  expect(dates.getLatestDays(at("2026-05-15T12:00:00"), "day", 0)).toEqual([]);
});
