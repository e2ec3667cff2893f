/** What the definition of a task's type says about its people, its statuses and who may change what. */
import type { Id } from "../../../src/records/common";
import type { DataField, DataMeta } from "../../../src/records/definitions";
import type { Task, TaskStatus } from "../../../src/records/tasks";
import { calculateTaskPermission, listTaskMembers } from "../../../src/store/tasks/rules";
import { data } from "../../core/data";
import { fail } from "../../core/http";

export function metaOf({ enterprise_id, type }: Pick<Task, "enterprise_id" | "type">): DataMeta | undefined {
  return data.metas.find((meta) => meta.enterprise_id === enterprise_id && meta.type === type);
}

// The client keeps its answers per record. Rows change in place, so it gets a copy.

/** The people whom the fields of the task's type name. */
export const peopleOf = (task: Task): Id[] => listTaskMembers({ ...task }, metaOf(task));

export const rightsOf = (task: Task, userId: Id) =>
  calculateTaskPermission({ ...task }, metaOf(task), userId);

export function fieldOf(task: Task, id: string): DataField {
  // The unit stands beside its number.
  const wanted = id === "goal_unit" ? "goal" : id;
  return metaOf(task)?.fields.find((field) => field.id === wanted) ?? fail(400, "invalid_field");
}

const statusGroups = (task: Task) =>
  metaOf(task)?.fields.find(({ type }) => type === "Status")?.props.options ?? [];

/** The status in whose group the finer one stands. */
export const statusOf = (task: Task, statusEx: unknown) =>
  statusGroups(task).find((group) => group.children?.some(({ value }) => value === statusEx))?.value as
    TaskStatus | undefined;

/** The finer status that a task gets which enters this one. */
export const firstStatusEx = (task: Task, status: TaskStatus) =>
  String(statusGroups(task).find(({ value }) => value === status)?.children?.[0]?.value ?? "");
