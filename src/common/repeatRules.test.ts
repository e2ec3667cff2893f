import type { RepeatRule } from "@/records/notices";

import { formatRepeatRuleToText } from "./repeatRules";

test.each<[RepeatRule | undefined, string]>([
  [undefined, ""],
  [{ type: "" }, "不重复"],
  [{ type: "day", hour: [9], minute: [30] }, "每日，9时，30分"],
  [{ type: "day", hour: [22], minute: [0] }, "每日，0分"],
  [{ type: "week", day: [1], hour: [9], minute: [0] }, "每周，周日，9时，0分"],
  [{ type: "month", day: [15], hour: [21], minute: [59] }, "每月，15日，21时，59分"],
  [
    { type: "quarter", month: [3, 6, 9, 12], day: [31], hour: [18], minute: [5] },
    "每个季度末，31日，18时，5分",
  ],
  [{ type: "year", month: [1, 6], day: [1], hour: [9], minute: [0] }, "每年，1月、6月，1日，9时，0分"],
  [{ type: "year", month: [], day: [3], hour: [6], minute: [0] }, "每年，3日，6时，0分"],
])("the rule %j reads %s", (rule, text) => {
  expect(formatRepeatRuleToText(rule)).toBe(text);
});
