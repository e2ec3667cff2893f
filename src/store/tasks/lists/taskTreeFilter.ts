import { parseAnyToNumArr, toList } from "@/common/parse";
import type { ById } from "@/records/common";
import type { DataFieldFormType, DataMeta } from "@/records/definitions";
import type { FilterCondition, Operator } from "@/records/filters";
import type { Task } from "@/records/tasks";
import { hasIntersection } from "@/store/dataHelpers";

import { isCustomField } from "../rules";
import { checkCriteriaFieldTimeAt } from "./timeCriteria";

/** Tests one value of a task. */
type Test = (value: unknown) => boolean;

const pass: Test = () => true;
const fail: Test = () => false;

const isMissing = (value: unknown) => value === null || value === undefined;
const isEmpty = (value: unknown) => isMissing(value) || value === "" || (value as unknown[]).length === 0;
const toTexts = (value: unknown) => (typeof value === "string" ? [value] : toList(value).map(String));

/** An unknown operator fails the test, unlike for the built-in fields in task lists, where it lets every task pass. */
const byOperator = (operator: Operator, matches: Test): Test => {
  if (operator === "EQ" || operator === "Contains") return matches;
  return operator === "NEQ" || operator === "DoesNotContain" ? (value) => !matches(value) : fail;
};

type Build = (operator: Operator, wanted: unknown) => Test;

const time: Build = (operator, wanted) => (value) =>
  checkCriteriaFieldTimeAt(value as number | undefined, operator, wanted);

const list: Build = (operator, wanted) => {
  if (operator === "IsNull") return isEmpty;
  if (operator === "IsNotNull") return (value) => !isEmpty(value);
  const test = byOperator(operator, (value) => hasIntersection(toList(value), toList(wanted)));
  return isEmpty(wanted) && test !== fail ? pass : test;
};

const option: Build = (operator, wanted) => {
  if (operator === "IsNull") return isEmpty;
  if (operator === "IsNotNull") return (value) => !isEmpty(value);
  if (isEmpty(wanted)) return pass;
  // The value of a single option can also be a number.
  return byOperator(
    operator,
    (value) => toList(wanted).includes(value) || hasIntersection(toTexts(value), toTexts(wanted)),
  );
};

const isNumber = (value: unknown) => !isEmpty(value) && !Number.isNaN(Number(value));

const number: Build = (operator, wanted) => {
  if (operator === "IsNull") return isMissing;
  if (operator === "IsNotNull") return isNumber;
  if (!isNumber(wanted)) return pass;
  const limit = Number(wanted);
  const compare: { [Key in Operator]?: (value: number) => boolean } = {
    GT: (value) => value > limit,
    GTE: (value) => value >= limit,
    LT: (value) => value < limit,
    LTE: (value) => value <= limit,
  };
  const test = compare[operator] ?? byOperator(operator, (value) => value === limit);
  return (value) => !isMissing(value) && test(Number(value));
};

const priority: Build = (operator, wanted) => {
  if (operator === "IsNull") return isMissing;
  if (operator === "IsNotNull") return (value) => !isMissing(value);
  const priorities = parseAnyToNumArr(wanted);
  return priorities?.length ? byOperator(operator, (value) => priorities.includes(value as number)) : pass;
};

const isEquality = (operator: Operator) => operator === "EQ" || operator === "NEQ";

const status: Build = (operator, wanted) => {
  if (isMissing(wanted)) return pass;
  return isEquality(operator) ? byOperator(operator, (value) => value === wanted) : fail;
};

const statusEx: Build = (operator, wanted) => {
  if (isEmpty(wanted)) return pass;
  return isEquality(operator)
    ? byOperator(operator, (value) => toTexts(wanted).includes(String(value)))
    : fail;
};

const builtIn: Record<string, [Build, (task: Task) => unknown] | undefined> = {
  type: [(_, wanted) => (value) => value === wanted, (task) => task.type],
  participant_ids: [list, (task) => task.participant_ids],
  admin_ids: [list, (task) => task.admin_ids],
  creator_id: [list, (task) => [task.creator_id]],
  begin_at: [time, (task) => task.begin_at],
  end_at: [time, (task) => task.end_at],
  priority: [priority, (task) => task.priority],
  status: [status, (task) => task.status],
  status_ex: [statusEx, (task) => task.status_ex],
  progress: [number, (task) => task.progress],
  goal: [number, (task) => task.props?.goal],
  goal_value: [number, (task) => task.props?.goal_value],
};

const byFormType: { [Type in DataFieldFormType]?: Build } = {
  Date: time,
  Select: option,
  MultiSelect: option,
  Staff: list,
  Number: number,
};

export type FieldTypeMap = Record<string, DataFieldFormType | undefined>;

/** Returns the types of the fields that a company has added and that can be tested, by field id. */
export const getCustomFieldTypes = (dataMetas: ById<DataMeta> | null): FieldTypeMap =>
  Object.fromEntries(
    Object.values(dataMetas ?? {}).flatMap((dataMeta) =>
      (dataMeta?.fields ?? [])
        .filter((field) => isCustomField(field) && byFormType[field.form_type])
        .map(({ id, form_type }) => [id, form_type]),
    ),
  );

function makeTest(condition: FilterCondition, fieldTypeMap: FieldTypeMap): (task: Task) => boolean {
  if ("conditions" in condition) {
    // Conditions without an effect are dropped, because they would let every task pass an "Or".
    const tests = condition.conditions.flatMap((part) => {
      const test = makeTest(part, fieldTypeMap);
      return test === pass ? [] : test;
    });
    if (!tests.length) return pass;
    return condition.type === "Or"
      ? (task) => tests.some((test) => test(task))
      : (task) => tests.every((test) => test(task));
  }
  if (!condition.field) return pass;
  const { field, operator, value: wanted } = condition;
  if (field === "name") return (task) => !wanted || task.name.includes(String(wanted));
  if (!operator) return pass;
  const custom = byFormType[fieldTypeMap[field]!];
  if (custom) {
    const test = custom(operator, wanted);
    return (task) => test(task.props?.[field]);
  }
  const known = builtIn[field];
  if (!known) return pass;
  const [build, read] = known;
  const test = build(operator, wanted);
  return (task) => test(read(task));
}

/**
 * Filters a task's tree in the tree view and the Gantt view, and task lists by the fields that the company has added. A
 * task must meet all conditions. `fieldTypeMap` contains the fields whose values are in a task's `props`.
 */
export class TaskTreeFilter {
  private readonly tests: ((task: Task) => boolean)[];

  constructor(filterParams: readonly FilterCondition[], fieldTypeMap: FieldTypeMap = {}) {
    this.tests = filterParams.map((condition) => makeTest(condition, fieldTypeMap));
  }

  filter(task: Task) {
    return this.tests.every((test) => test(task));
  }
}
