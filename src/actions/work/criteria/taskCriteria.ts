import { parseAnyToNumArr, parseAnyToStrArr } from "@/common/parse";
import type { Id } from "@/records/common";
import type { FilterCondition, Operator } from "@/records/filters";
import type { Task } from "@/records/tasks";
import { hasIntersection } from "@/store/dataHelpers";

import { checkCriteriaFieldTimeAt } from "./timeCriteria";

/** A filter that decides on the phone what the service decides when it loads a list. */
export interface TaskCriteria {
  meetCriteria: (task: Task) => boolean;
}

/** Null when the filter says nothing about tasks: all of them pass. */
export function generateTaskCriteria(condition: FilterCondition | null | undefined): TaskCriteria | null {
  if (!condition) return null;
  if ("conditions" in condition) {
    const { type, conditions } = condition;
    if (type !== "And" && type !== "Or") return null;
    const parts = conditions.flatMap((child) => generateTaskCriteria(child) ?? []);
    return {
      meetCriteria: (task) =>
        type === "And"
          ? parts.every((part) => part.meetCriteria(task))
          : parts.some((part) => part.meetCriteria(task)),
    };
  }
  const { field, operator, value } = condition;
  const test = tests[field];
  return test ? { meetCriteria: (task) => test(task, operator, value) } : null;
}

/** What a test knows nothing of, such as an operator, lets the task pass. */
type Test = (task: Task, operator: Operator, value: unknown) => boolean;

const people =
  (getUserIds: (task: Task) => Id[] | undefined): Test =>
  (task, operator, value) => {
    const userIds = getUserIds(task);
    if (operator === "IsNull") return !userIds?.length;
    if (operator === "IsNotNull") return !!userIds?.length;
    const wanted = parseAnyToStrArr(value);
    return !wanted?.length || compare(operator, hasIntersection(userIds, wanted));
  };

const oneOf =
  <F extends "status_ex" | "priority">(field: F, parse: (value: unknown) => Task[F][] | null): Test =>
  (task, operator, value) => {
    const wanted = parse(value);
    return !wanted?.length || compare(operator, wanted.includes(task[field]));
  };

const compare = (operator: Operator, isEqual: boolean) =>
  operator === "EQ" ? isEqual : operator === "NEQ" ? !isEqual : true;

const time =
  (field: "begin_at" | "end_at" | "finish_at"): Test =>
  (task, operator, value) =>
    checkCriteriaFieldTimeAt(task[field], operator, value);

const equals =
  (field: "module" | "type"): Test =>
  (task, operator, value) =>
    operator !== "EQ" || task[field] === value;

/** Fields of an enterprise's own have none. */
const tests: Record<string, Test | undefined> = {
  participant_ids: people((task) => task.participant_ids),
  admin_ids: people((task) => task.admin_ids),
  creator_id: people((task) => [task.creator_id]),
  status: (task, operator, value) => !value || compare(operator, task.status === value),
  status_ex: oneOf("status_ex", parseAnyToStrArr),
  priority: oneOf("priority", parseAnyToNumArr),
  begin_at: time("begin_at"),
  end_at: time("end_at"),
  finish_at: time("finish_at"),
  module: equals("module"),
  type: equals("type"),
};
