import * as dates from "@/common/dates";

const at = (text: string) => new Date(text).getTime();

beforeEach(() => jest.useFakeTimers().setSystemTime(at("2026-01-01T09:30:00")));
afterEach(() => jest.useRealTimers());

test.each([
  ["2026-01-01T00:01:00", "00:01", "00:01"],
  ["2026-01-02T08:00:00", "08:00", "08:00"],
  ["2025-12-31T23:59:00", "2025-12-31 23:59", "2025-12-31"],
])("a post of %s shows the time %s, in short %s", (time, long, short) => {
  expect(dates.getPostTime(at(time))).toBe(long);
  expect(dates.getPostTimeShortly(at(time))).toBe(short);
});

test("a post of an earlier day this year shows no year", () => {
  jest.setSystemTime(at("2026-05-02T00:00:00"));
  expect(dates.getPostTime(at("2026-05-01T23:59:59"))).toBe("05-01 23:59");
});

test.each([
  [0, "00:00:00"],
  [65.4, "00:01:05"],
  [99999, "27:46:39"],
  [360000, "100:00:00"],
  [-5, -5],
])("a duration of %s seconds is shown as %s", (duration, text) =>
  expect(dates.formatDuration(duration)).toBe(text),
);

test("a month added to the 31st ends on the last day of a shorter month", () => {
  expect(dates.addMonthTime(at("2026-01-31T08:15:00"), 1)).toBe(at("2026-02-28T08:15:00"));
  expect(dates.addMonthTime(at("2026-03-31T08:15:00"), -1)).toBe(at("2026-02-28T08:15:00"));
});

test("the latest months are listed newest first", () => {
  const starts = ["2026-05-01", "2026-04-01", "2026-03-01"].map((day) => at(`${day}T00:00:00`));
  expect(dates.getLatestDays(at("2026-05-15T12:00:00"), "month", 3)).toEqual(starts);
  expect(dates.getLatestDays(at("2026-05-15T12:00:00"), "day", 0)).toEqual([]);
});

test("time ranges cover all months from the first time to the last without a gap", () => {
  const ranges = dates.getTimeRanges("month", at("2026-01-31T12:00:00"), at("2026-03-01T00:00:00"));
  const written = ranges.map(({ startTime, endTime }) =>
    [startTime, endTime].map((time) => dates.formatTime(time, "MM-DD HH:mm:ss.SSS")),
  );
  expect(written).toEqual([
    ["01-01 00:00:00.000", "01-31 23:59:59.999"],
    ["02-01 00:00:00.000", "02-28 23:59:59.999"],
    ["03-01 00:00:00.000", "03-31 23:59:59.999"],
  ]);
  expect(dates.getTimeRanges("week", Date.now(), Date.now())).toEqual([dates.getTimeRange()]);
  expect(dates.getTimeRanges("week", Date.now(), undefined)).toEqual([]);
});

test("a day lasts until midnight even when the clocks go back", () => {
  // As in China in 1940, and every year elsewhere.
  expect(dates.getTimeRange("day", at("1940-10-12T12:00:00")).endTime).toBe(at("1940-10-13T00:00:00") - 1);
});

test.each(["+09:00", "+08:00"])("a minute of the hour that comes twice stays in its hour: %s", (offset) => {
  // In that night China's clocks were put back.
  const time = at(`1990-09-16T01:30:45${offset}`);
  expect(dates.timeTruncateToMinute(time)).toBe(time - 45_000);
});

test.each([
  ["UTC", 0],
  ["Asia/Shanghai", 480],
  ["Asia/Kolkata", 330],
  ["America/New_York", -300],
])("the UTC offset of %s is %d minutes", (zone, minutes) => {
  expect(dates.getUtcOffsetForTimeZone(zone)).toBe(minutes);
});

test("the UTC offset includes summer time", () => {
  jest.setSystemTime(at("2026-07-01T09:30:00"));
  expect(dates.getUtcOffsetForTimeZone("America/New_York")).toBe(-240);
});
