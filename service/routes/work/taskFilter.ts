/** Decides which tasks match a filter, in the same way as the client does for its own copy. */
import { z } from "zod";

import { isCustom } from "./taskRules";
import type { Ms } from "../../../src/records/common";
import type { FilterCondition, Operator, RelativeTime } from "../../../src/records/filters";
import type { Task } from "../../../src/records/tasks";
import { data } from "../../core/data";

const operators = [
  "EQ",
  "NEQ",
  "GT",
  "LT",
  "GTE",
  "LTE",
  "IsNull",
  "IsNotNull",
  "Contains",
  "DoesNotContain",
];

export const condition: z.ZodType<FilterCondition> = z.lazy(() =>
  z.union([
    z.object({ field: z.string(), operator: z.enum(operators as Operator[]), value: z.unknown().optional() }),
    z.object({ type: z.enum(["And", "Or"]), conditions: z.array(condition) }),
  ]),
);

export const matchesFilter = (condition: FilterCondition | undefined, task: Task) =>
  evaluate(condition, task) ?? true;

/** Returns `undefined` if the condition doesn't apply to tasks. */
function evaluate(condition: FilterCondition | undefined, task: Task): boolean | undefined {
  if (!condition) return undefined;
  if ("field" in condition) {
    const { field, operator, value } = condition;
    return (tests.get(field) ?? findCustomTest(field, task))?.(task, operator, value);
  }
  const results = condition.conditions.map((c) => evaluate(c, task)).filter((answer) => answer !== undefined);
  return condition.type === "And" ? results.every(Boolean) : results.some(Boolean);
}

type Test = (task: Task, operator: Operator, value: unknown) => boolean;

const anyOf =
  (read: (task: Task) => unknown[]): Test =>
  (task, operator, value) => {
    const values = read(task);
    if (operator === "IsNull") return !values.length;
    if (operator === "IsNotNull") return values.length > 0;
    if (!Array.isArray(value) || !value.length) return true;
    const overlaps = values.some((one) => value.includes(one));
    return operator === "EQ" ? overlaps : operator === "NEQ" ? !overlaps : true;
  };

const oneOf =
  (key: "status_ex" | "priority"): Test =>
  (task, operator, value) => {
    if (!Array.isArray(value) || !value.length) return true;
    const isListed = value.includes(task[key]);
    return operator === "EQ" ? isListed : operator === "NEQ" ? !isListed : true;
  };

const equals =
  (key: "module" | "type"): Test =>
  (task, operator, value) =>
    operator !== "EQ" || task[key] === value;

const time =
  (read: (task: Task) => Ms | undefined): Test =>
  (task, operator, value) => {
    const at = read(task);
    if (operator === "IsNull") return !at;
    if (operator === "IsNotNull") return Boolean(at);
    const span = typeof value === "string" ? spanOf(value as RelativeTime) : value;
    if (!Array.isArray(span) || span.length !== 2) return true;
    if (!at) return false;
    const [from, to] = span as [Ms, Ms];
    const inside = at >= from && at <= to;
    switch (operator) {
      case "GT":
        return at > to;
      case "LT":
        return at < from;
      case "GTE":
        return at >= from;
      case "LTE":
        return at <= to;
      case "EQ":
        return inside;
      case "NEQ":
        return !inside;
      default:
        return true;
    }
  };

const comparisons: { [Name in Operator]?: (one: number, other: number) => boolean } = {
  EQ: (one, other) => one === other,
  NEQ: (one, other) => one !== other,
  GT: (one, other) => one > other,
  GTE: (one, other) => one >= other,
  LT: (one, other) => one < other,
  LTE: (one, other) => one <= other,
};

const number =
  (read: (task: Task) => unknown): Test =>
  (task, operator, value) => {
    const amount = read(task) ?? undefined;
    if (operator === "IsNull") return amount === undefined;
    if (operator === "IsNotNull") return amount !== undefined;
    return amount !== undefined && !!comparisons[operator]?.(Number(amount), Number(value));
  };

const tests = new Map(
  Object.entries<Test>({
    participant_ids: anyOf((task) => task.participant_ids),
    admin_ids: anyOf((task) => task.admin_ids),
    creator_id: anyOf((task) => [task.creator_id]),
    status: (task, operator, value) => {
      if (!value) return true;
      return operator === "EQ" ? task.status === value : operator === "NEQ" ? task.status !== value : true;
    },
    status_ex: oneOf("status_ex"),
    priority: oneOf("priority"),
    module: equals("module"),
    type: equals("type"),
    begin_at: time((task) => task.begin_at),
    end_at: time((task) => task.end_at),
    finish_at: time((task) => task.finish_at),
  }),
);

/** Returns the test of a field that the company has added. */
function findCustomTest(id: string, { enterprise_id }: Task): Test | undefined {
  const fields = data.metas.flatMap((meta) => (meta.enterprise_id === enterprise_id ? meta.fields : []));
  const type = fields.find((field) => field.id === id && isCustom(field))?.type;
  if (type === "Date") return time((task) => task.props[id] as Ms | undefined);
  if (type === "Number") return number((task) => task.props[id]);
  const isList = type === "Select" || type === "MultiSelect" || type === "Staff";
  return isList ? anyOf((task) => [task.props[id] ?? []].flat()) : undefined;
}

/** The first and last millisecond, in the time zone of the process. Weeks begin on Monday. */
function spanOf(word: RelativeTime): [Ms, Ms] | undefined {
  const now = new Date();
  const [year, month, day] = [now.getFullYear(), now.getMonth(), now.getDate()];
  const offset =
    word.startsWith("LAST_") || word === "YESTERDAY"
      ? -1
      : word.startsWith("NEXT_") || word === "TOMORROW"
        ? 1
        : 0;
  const begin = (steps: number): Date | undefined => {
    if (/DAY$|TOMORROW$/.test(word)) return new Date(year, month, day + steps);
    if (word.endsWith("_WEEK")) return new Date(year, month, day - ((now.getDay() + 6) % 7) + steps * 7);
    if (word.endsWith("_MONTH")) return new Date(year, month + steps, 1);
    if (word.endsWith("_QUARTER")) return new Date(year, month - (month % 3) + steps * 3, 1);
    return undefined;
  };
  const from = begin(offset);
  const next = begin(offset + 1);
  return from && next && [from.getTime(), next.getTime() - 1];
}
