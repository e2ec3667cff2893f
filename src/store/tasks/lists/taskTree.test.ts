import type { DataFieldFormType } from "@/records/definitions";
import type { FilterCondition, Operator } from "@/records/filters";
import type { Task } from "@/records/tasks";

import { getTaskFlat, getTaskTree } from "./taskTree";
import { TaskTreeFilter } from "./taskTreeFilter";

const base = {
  name: "Q3 plan",
  type: "Task",
  status: "Init",
  status_ex: "new",
  priority: 3,
  progress: 60,
  creator_id: "c",
  admin_ids: ["a"],
  participant_ids: [],
  props: { one: "x", many: ["x", "y"], number: 7, amount: 3, people: ["p"], day: 5 },
} as unknown as Task;

const fieldTypeMap: Record<string, DataFieldFormType> = {
  one: "Select",
  many: "MultiSelect",
  number: "Select",
  amount: "Number",
  people: "Staff",
  day: "Date",
  text: "Text",
  none: "Number",
};

test.each<[field: string, operator: Operator | undefined, value: unknown, expected: boolean]>([
  ["name", undefined, "plan", true],
  ["name", "NEQ", "Plan", false],
  ["type", "NEQ", "Task", true],
  ["type", undefined, "Bug", true],
  ["admin_ids", "Contains", ["b", "a"], true],
  ["admin_ids", "DoesNotContain", ["a"], false],
  ["admin_ids", "EQ", [], true],
  ["admin_ids", "GT", [], false],
  ["participant_ids", "IsNull", undefined, true],
  ["participant_ids", "IsNotNull", undefined, false],
  ["participant_ids", "NEQ", ["a"], true],
  ["creator_id", "EQ", ["c"], true],
  ["end_at", "IsNull", undefined, true],
  ["end_at", "EQ", [1, 2], false],
  ["finish_at", "EQ", [1, 2], true],
  ["priority", "EQ", ["3"], true],
  ["priority", "GT", [1], false],
  ["status", "IsNull", undefined, true],
  ["status", "IsNull", "Init", false],
  ["status", "NEQ", "Finished", true],
  ["status_ex", "EQ", ["old", "new"], true],
  ["status_ex", "Contains", ["new"], false],
  ["progress", "GT", "50", true],
  ["progress", "LTE", 59, false],
  ["goal", "NEQ", 1, false],
  ["goal", "GT", "many", true],
  ["one", "EQ", ["x"], true],
  ["many", "EQ", "y", true],
  ["many", "NEQ", ["z"], true],
  ["number", "EQ", "7", false],
  ["amount", "EQ", 3, true],
  ["amount", "IsNotNull", undefined, true],
  ["none", "IsNull", undefined, true],
  ["none", "LT", 5, false],
  ["people", "EQ", ["p"], true],
  ["day", "GTE", [5, 9], true],
  ["text", "EQ", "else", true],
])("the condition %s %s %j holds: %s", (field, operator, value, expected) => {
  const condition = { field, operator: operator as Operator, value };
  expect(new TaskTreeFilter([condition], fieldTypeMap).filter(base)).toBe(expected);
});

test("a group needs all or one of its conditions, and ignores unknown fields", () => {
  const is = (field: string, value: unknown) => ({ field, operator: "EQ" as Operator, value });
  const [yes, no, unknown] = [is("status", "Init"), is("status", "Finished"), is("else", 1)];
  const passes = (type: "And" | "Or", ...conditions: FilterCondition[]) =>
    new TaskTreeFilter([{ type, conditions }]).filter(base);
  expect([passes("Or", no, yes), passes("Or", no, unknown), passes("Or", unknown)]).toEqual([
    true,
    false,
    true,
  ]);
  expect([passes("And", no, yes), passes("And", yes, { type: "Or", conditions: [no] })]).toEqual([
    false,
    false,
  ]);
});

const names = { top: "top", mid: "mid", wanted: "wanted", other: "other", both: "wanted too" };
const tasks = Object.fromEntries(Object.entries(names).map(([id, name]) => [id, { ...base, id, name }]));
const relations = { top: ["mid", "gone", "other"], mid: ["wanted", "both"], other: ["both"], both: ["top"] };
const source = { taskIds: ["top"], tasks, relations };
const filterParams = [{ field: "name", operator: "EQ" as Operator, value: "wanted" }];

test("a filtered tree keeps the ancestors of matching tasks and stops at cycles", () => {
  const { items, itemKeys, retainedTasks, retainedTaskRelations } = getTaskTree({
    ...source,
    filterParams,
    expandedKeys: new Set(["top", "top-mid"]),
  });
  expect(itemKeys).toEqual(["top", "top-mid", "top-mid-wanted", "top-mid-both", "top-other"]);
  expect(items["top-other-both"]).toMatchObject({
    depth: 2,
    expandable: false,
    lastList: [false, true, true],
  });
  expect(items["top-other"]).toMatchObject({ expandable: true, expanded: false });
  expect(Object.keys(retainedTasks)).toHaveLength(5);
  expect(retainedTaskRelations).toMatchObject({ top: ["mid", "other"], other: ["both"], both: [] });

  const alone = getTaskTree({
    ...source,
    filterParams: [{ ...filterParams[0]!, value: "other" }],
    expandAll: true,
  });
  expect(alone.itemKeys).toEqual(["top", "top-other"]);
});

test("a flat list names every parent path of a task", () => {
  const { items, itemKeys } = getTaskFlat({ ...source, filterParams });
  expect([...itemKeys]).toEqual(["wanted", "both"]);
  expect(items.both!.parentPaths).toBe("top/mid，top/other");
  expect(
    getTaskFlat({ ...source, taskIds: ["both", "other"], relations: { other: ["both"] } }).items.both,
  ).toMatchObject({ parentPaths: "other" });
});
