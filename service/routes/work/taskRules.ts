/** What the definition of a task's type says about its people, its statuses and who may change what. */
import type { Id } from "../../../src/records/common";
import type { AccessRule, DataField, DataMeta } from "../../../src/records/definitions";
import type { Task, TaskStatus } from "../../../src/records/tasks";
import { data } from "../../core/data";
import { fail } from "../../core/http";

export function metaOf({ enterprise_id, type }: Pick<Task, "enterprise_id" | "type">): DataMeta | undefined {
  return data.metas.find((meta) => meta.enterprise_id === enterprise_id && meta.type === type);
}

// The client checks these rules with its own code. If both shared the code, an error in it would never show.

/** Whether the field's value is in the `props` of a task, as for goals and for fields that a company has added. */
export const isCustom = ({ basic, systemic }: DataField) => !basic && !systemic;

/** The people whom a field of the type "Staff" names. */
function namedIn(task: Task, field: DataField): Id[] {
  const { [field.id]: named }: Record<string, unknown> = isCustom(field) ? task.props : { ...task };
  return [(named ?? []) as Id | Id[]].flat();
}

const staffFieldsOf = (task: Task) => metaOf(task)?.fields.filter(({ type }) => type === "Staff") ?? [];

/** All who take part in the task. */
export function peopleOf(task: Task): Id[] {
  const others = staffFieldsOf(task).filter(isCustom);
  const chosen = others.flatMap((field) => namedIn(task, field));
  return [...new Set([...task.admin_ids, ...task.participant_ids, task.creator_id, ...chosen])];
}

/** Whether a rule grants the right to one of the user's roles in the task. If no rule grants it, any role is enough. */
function isGranted(task: Task, userId: Id, rules: AccessRule[], right: "write" | "delete"): boolean {
  const roles = staffFieldsOf(task)
    .filter((field) => namedIn(task, field).includes(userId))
    .map((field) => field.props.member_role);
  const granting = rules.filter((rule) => rule[right]);
  return roles.some(
    (role) => role && (!granting.length || granting.some((rule) => rule.allowed_ids.includes(role))),
  );
}

export const mayDelete = (task: Task, userId: Id): boolean =>
  isGranted(task, userId, metaOf(task)?.access_rules ?? [], "delete");

export const mayWrite = (task: Task, userId: Id, field: DataField): boolean =>
  !field.systemic && isGranted(task, userId, field.access_rules, "write");

export function fieldOf(task: Task, id: string): DataField {
  // The unit has no field of its own: it belongs to that of the goal.
  const fieldId = id === "goal_unit" ? "goal" : id;
  return metaOf(task)?.fields.find((field) => field.id === fieldId) ?? fail(400, "invalid_field");
}

const statusGroups = (task: Task) =>
  metaOf(task)?.fields.find(({ type }) => type === "Status")?.props.options ?? [];

/** The status to whose group this detailed status belongs. */
export const statusOf = (task: Task, statusEx: unknown) =>
  statusGroups(task).find((group) => group.children?.some(({ value }) => value === statusEx))?.value as
    TaskStatus | undefined;

/** The detailed status that a task gets when it enters this status. */
export const firstStatusEx = (task: Task, status: TaskStatus) =>
  String(statusGroups(task).find(({ value }) => value === status)?.children?.[0]?.value ?? "");
