import type { FilterCondition } from "@/records/filters";
import type { RepeatRule } from "@/records/notices";
import type { Task } from "@/records/tasks";

import { data } from "./core/data";
import { field, workDefinition } from "./routes/work/definitions";
import { nextTime } from "./routes/work/notices";
import { condition, matchesFilter } from "./routes/work/taskFilter";

const today = new Date().setHours(12);
const task = {
  enterprise_id: "e",
  status: "Init",
  priority: 3,
  admin_ids: ["a"],
  end_at: today,
  props: { version: "2.1", times: 4 } as Task["props"],
} as Task;
const fields = [field("version", "所属版本", "Select"), field("times", "复现次数", "Number")];
beforeAll(() => void data.metas.push(workDefinition("e", { type: "Bug", name: "缺陷", fields })));
const nothing: FilterCondition = { field: "own_field", operator: "EQ", value: 1 };

test.each<[FilterCondition | undefined, boolean]>([
  [undefined, true],
  [{ type: "And", conditions: [] }, true],
  [{ type: "Or", conditions: [] }, false],
  [{ type: "Or", conditions: [nothing] }, false],
  [{ type: "Or", conditions: [nothing, { field: "priority", operator: "EQ", value: [3, 4] }] }, true],
  [{ field: "admin_ids", operator: "NEQ", value: ["a", "b"] }, false],
  [{ field: "end_at", operator: "EQ", value: "TODAY" }, true],
  [{ field: "end_at", operator: "GT", value: "YESTERDAY" }, true],
  [{ field: "end_at", operator: "EQ", value: "NEXT_WEEK" }, false],
  [{ field: "begin_at", operator: "LT", value: "TODAY" }, false],
  [{ field: "begin_at", operator: "IsNull" }, true],
  [{ field: "version", operator: "EQ", value: ["2.0", "2.1"] }, true],
  [{ field: "version", operator: "NEQ", value: ["2.1"] }, false],
  [{ field: "times", operator: "GT", value: 4 }, false],
])("the filter %j matches the task: %s", (filter, expected) => {
  expect(matchesFilter(condition.optional().parse(filter), task)).toBe(expected);
});

const at9 = { hour: [9], minute: [0] };
test.each<[RepeatRule, string, string | undefined]>([
  [{ type: "" }, "2026-01-31T09:00", undefined],
  [{ type: "day", ...at9 }, "2026-01-31T09:00", "2026-02-01T09:00"],
  [{ type: "day", ...at9 }, "2026-01-31T08:59", "2026-01-31T09:00"],
  [{ type: "week", day: [1, 4], ...at9 }, "2026-01-31T09:00", "2026-02-01T09:00"],
  [{ type: "month", day: [31], ...at9 }, "2026-01-31T09:00", "2026-02-28T09:00"],
  [{ type: "quarter", month: [2, 5, 8, 11], day: [1], ...at9 }, "2026-02-01T09:00", "2026-05-01T09:00"],
  [{ type: "year", month: [2], day: [29], ...at9 }, "2027-02-28T09:00", "2028-02-29T09:00"],
])("with the repeat rule %j, the next time after %s is %s", (rule, after, expected) => {
  expect(nextTime(rule, new Date(after).getTime())).toBe(expected ? new Date(expected).getTime() : 0);
});
