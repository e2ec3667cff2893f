import dayjs from "dayjs";

import { getTranslations } from "@/i18n/translations";
import type { FilterCondition, Operator, RelativeTime } from "@/records/filters";
import type { Task } from "@/records/tasks";

import { generateTaskCriteria } from "./taskCriteria";
import { filteredTimeFormat } from "./timeCriteria";
import { matchesFilter } from "../../../../service/routes/work/taskFilter";

const at = (text: string) => new Date(text).getTime();

// The tests run on a Sunday.
beforeAll(() => {
  getTranslations("zh-CN");
  jest.useFakeTimers({ now: at("2026-05-17T10:00") });
});
afterAll(() => {
  jest.useRealTimers();
});

const base: Partial<Task> = {
  creator_id: "c",
  admin_ids: ["a"],
  participant_ids: [],
  status: "Init",
  status_ex: "s1",
  priority: 3,
  module: "Tasks",
  type: "Task",
  begin_at: at("2026-05-17T00:00"),
};
const check = (condition: FilterCondition | undefined, changes: Partial<Task> = {}) => {
  const task = { ...base, ...changes } as Task;
  const answer = generateTaskCriteria(condition)?.meetCriteria(task) ?? true;
  // The service must give the same answer. Otherwise a loaded list would change at the first event.
  expect(matchesFilter(condition, task)).toBe(answer);
  return answer;
};

const own: FilterCondition = { field: "own_field", operator: "EQ", value: 1 };
const isAdmin: FilterCondition = { field: "admin_ids", operator: "EQ", value: ["a"] };
const isOther: FilterCondition = { field: "admin_ids", operator: "EQ", value: ["b"] };

test.each<[string, FilterCondition | undefined, boolean]>([
  ["no filter", undefined, true],
  ["a custom field alone", own, true],
  ["And with only a custom field", { type: "And", conditions: [own] }, true],
  ["Or with only a custom field", { type: "Or", conditions: [own] }, false],
  ["And with one that fails", { type: "And", conditions: [own, isAdmin, isOther] }, false],
  ["Or with one that holds", { type: "Or", conditions: [own, isOther, isAdmin] }, true],
  ["a nested Or", { type: "And", conditions: [{ type: "Or", conditions: [isOther] }, isAdmin] }, false],
])("a filter combines its conditions: %s", (_, condition, expected) => {
  expect(check(condition)).toBe(expected);
});

test.each<[keyof Task, Operator, unknown, boolean]>([
  ["admin_ids", "EQ", ["b", "a"], true],
  ["admin_ids", "NEQ", ["b", "a"], false],
  ["admin_ids", "NEQ", ["b"], true],
  ["admin_ids", "EQ", [], true],
  ["admin_ids", "EQ", "b", true],
  ["admin_ids", "Contains", ["b"], true],
  ["participant_ids", "EQ", ["a"], false],
  ["participant_ids", "IsNull", undefined, true],
  ["participant_ids", "IsNotNull", undefined, false],
  ["creator_id", "EQ", ["c"], true],
  ["creator_id", "IsNull", undefined, false],
  ["status", "EQ", "Init", true],
  ["status", "NEQ", "Init", false],
  ["status", "EQ", "", true],
  ["status", "IsNull", undefined, true],
  ["status_ex", "EQ", ["s2"], false],
  ["status_ex", "NEQ", ["s2"], true],
  ["status_ex", "EQ", [], true],
  ["priority", "EQ", [3, 4], true],
  ["priority", "NEQ", [3, 4], false],
  ["priority", "EQ", 4, true],
  ["module", "EQ", "Projects", false],
  ["module", "NEQ", "Tasks", true],
  ["type", "EQ", "Task", true],
  ["end_at", "EQ", "SOMETIME", true],
])("the condition %s %s %j holds: %s", (field, operator, value, expected) => {
  expect(check({ field, operator, value })).toBe(expected);
});

const today = [at("2026-05-17T00:00"), at("2026-05-18T00:00") - 1] as const;

test.each<[Operator, [before: boolean, first: boolean, last: boolean, after: boolean, unset: boolean]]>([
  ["EQ", [false, true, true, false, false]],
  ["NEQ", [true, false, false, true, false]],
  ["GT", [false, false, false, true, false]],
  ["GTE", [false, true, true, true, false]],
  ["LT", [true, false, false, false, false]],
  ["LTE", [true, true, true, false, false]],
  ["Contains", [true, true, true, true, false]],
  ["IsNull", [false, false, false, false, true]],
  ["IsNotNull", [true, true, true, true, false]],
])("a time is compared with a period: %s", (operator, expected) => {
  const times = [today[0] - 1, ...today, today[1] + 1, undefined];
  for (const value of ["TODAY", today])
    expect(times.map((end_at) => check({ field: "end_at", operator, value }, { end_at }))).toEqual(expected);
});

test.each<[RelativeTime, string, string]>([
  ["TODAY", "2026-05-17", "2026-05-17"],
  ["YESTERDAY", "2026-05-16", "2026-05-16"],
  ["TOMORROW", "2026-05-18", "2026-05-18"],
  ["THIS_WEEK", "2026-05-11", "2026-05-17"],
  ["LAST_WEEK", "2026-05-04", "2026-05-10"],
  ["NEXT_WEEK", "2026-05-18", "2026-05-24"],
  ["THIS_MONTH", "2026-05-01", "2026-05-31"],
  ["LAST_MONTH", "2026-04-01", "2026-04-30"],
  ["NEXT_MONTH", "2026-06-01", "2026-06-30"],
  ["THIS_QUARTER", "2026-04-01", "2026-06-30"],
  ["LAST_QUARTER", "2026-01-01", "2026-03-31"],
  ["NEXT_QUARTER", "2026-07-01", "2026-09-30"],
])("%s lasts from %s to %s", (word, first, last) => {
  const range = [dayjs(first).startOf("day").valueOf(), dayjs(last).endOf("day").valueOf()];
  expect(filteredTimeFormat(word)).toEqual(range);
});

it("the last month and the next quarter are found from the last day of a month", () => {
  const [from, to] = filteredTimeFormat("LAST_MONTH", at("2026-03-31T23:59")) ?? [];
  expect([from, to]).toEqual([at("2026-02-01T00:00"), at("2026-03-01T00:00") - 1]);
  expect(filteredTimeFormat("NEXT_QUARTER", at("2026-11-30T12:00"))?.[0]).toBe(at("2027-01-01T00:00"));
});
