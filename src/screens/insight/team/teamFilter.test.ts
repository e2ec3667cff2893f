import dayjs from "dayjs";
import "dayjs/locale/zh-cn";

import { getAllMonths, getPresetTimeRanges, makeTeamFilter } from "./teamFilter";
import { changeEnd } from "./TimeRangeSelect";

const at = (text: string) => dayjs(text).valueOf();

test("a preset time range ends where the next one begins, a month one millisecond earlier", () => {
  dayjs.locale("zh-cn");
  jest.useFakeTimers({ now: at("2026-12-25 15:00") });
  expect(makeTeamFilter(Date.now()).months).toEqual({ from: at("2026-12-01"), to: at("2027-01-01") - 1 });
  const months = getAllMonths().map(({ title }) => title);
  expect([months.length, months[0], months[6], months[12]]).toEqual([13, "2026-06", "2026-12", "2027-06"]);

  const spans = getPresetTimeRanges().map(({ title, value }) => [title, value?.from, value?.to]);
  expect(spans).toEqual([
    ["自定义", undefined, undefined],
    ["前七天", at("2026-12-18"), at("2026-12-25")],
    ["本周", at("2026-12-21"), at("2026-12-28")],
    ["上周", at("2026-12-14"), at("2026-12-21")],
    ["本月", at("2026-12-01"), at("2027-01-01")],
    ["上月", at("2026-11-01"), at("2026-12-01")],
    ["本季", at("2026-10-01"), at("2027-01-01")],
    ["上季", at("2026-07-01"), at("2026-10-01")],
  ]);
});

const DAY = 86_400_000;
test.each([
  ["to", 400, [35, 400]],
  ["to", 375, [10, 375]],
  ["to", 5, [10, 5]],
  ["from", -400, [-400, -35]],
  ["from", 15, [15, 20]],
] as const)('a time range stays within 365 days when its "%s" moves to day %i', (end, day, [from, to]) => {
  const span = changeEnd({ from: 10 * DAY, to: 20 * DAY }, end, day * DAY);
  expect(span).toEqual({ from: from * DAY, to: to * DAY });
});
