import type { ById } from "@/records/common";
import type { DataMeta } from "@/records/definitions";
import type { Channel, ChannelPostSummary, FileInfo, Post, SlashCommand } from "@/records/messaging";
import type { Notice } from "@/records/notices";
import type { ObjectiveInfo, ObjectivePlan } from "@/records/objectives";
import type { DepartmentView, EnterpriseInfo, StaffView, User } from "@/records/organisation";
import type { ChannelReport, Task } from "@/records/tasks";

import { isSameArray } from "./dataHelpers";

/** The empty values of a record's fields. The element of a list, if any, contains the empty values of its members. */
type Empty<T> = T extends readonly (infer Member)[]
  ? [] | [Empty<Member>]
  : T extends object
    ? { [Key in keyof T]?: Empty<T[Key]> }
    : T;

const access_rules: Empty<DataMeta["access_rules"]> = [{ allowed_ids: [] }];

/** The fields that screens and reducers rely on, for each kind of record. */
export const EMPTY = {
  channel: { member_ids: [] } satisfies Empty<Channel>,
  post: { props: {}, unread_count: 0 } satisfies Empty<Post>,
  summary: { unread_count: 0, unread_mention_count: 0 } satisfies Empty<ChannelPostSummary>,
  file: { history_ids: [] } satisfies Empty<FileInfo>,
  command: { triggers: [], input_hint: "", input_desc: "", props: {} } satisfies Empty<SlashCommand>,
  task: { name: "", progress: 0, admin_ids: [], participant_ids: [], props: {} } satisfies Empty<Task>,
  report: { props: { mention_members: [] } } satisfies Empty<ChannelReport>,
  objective: {
    plan_amount: 0,
    finished_amount: 0,
    admin_ids: [],
    participant_ids: [],
  } satisfies Empty<ObjectiveInfo>,
  plan: { plan_amount: 0, children_plan_amount: 0, finished_amount: 0 } satisfies Empty<ObjectivePlan>,
  notice: { receivers: [], user_ids: [], repeat_rule: { type: "" } } satisfies Empty<Notice>,
  staff: { avatar: { small: "", large: "" }, props: {} } satisfies Empty<StaffView>,
  department: { parent_id: 0, roles_map: {}, member_ids: [] } satisfies Empty<DepartmentView>,
  enterprise: {
    logo: { small: "", large: "" },
    area_list: [],
    props: { permissions: {} },
  } satisfies Empty<EnterpriseInfo>,
  user: { props: { guide_categories: [], guide_pushes: {} } } satisfies Empty<User>,
  definition: {
    fields: [{ value_rules: [], props: {}, access_rules }],
    access_rules,
  } satisfies Empty<DataMeta>,
};

/** Returns the empty value itself, without the element that describes a list's members. */
const toEmptyValue = (empty: unknown): unknown =>
  Array.isArray(empty)
    ? []
    : empty instanceof Object
      ? Object.fromEntries(Object.entries(empty).map(([key, value]) => [key, toEmptyValue(value)]))
      : empty;

/**
 * Adds the missing fields of a record. The service may send an empty list or map as null or omit it. Records are
 * completed when they enter the store, so that no other code has to handle missing fields.
 */
export const fillRecord = <T>(record: T, empty: unknown): T => fill(record, empty, true);

/** Like `fillRecord`, for an update, which contains only the changed fields: absent fields stay absent. */
export const fillChanges = <T>(changes: T, empty: unknown): T => fill(changes, empty, false);

function fill<T>(record: T, empty: unknown, isComplete: boolean): T {
  if (record === null || (record === undefined && isComplete)) return toEmptyValue(empty) as T;
  if (typeof record !== "object") return record;
  if (Array.isArray(record)) {
    // The service may send an empty map as a list.
    if (!Array.isArray(empty)) return record.length ? record : (toEmptyValue(empty) as T);
    const [emptyMember] = empty as unknown[];
    // A list can contain null in place of a removed record.
    const members = emptyMember
      ? record.flatMap((member) => (member === null ? [] : [fillRecord(member, emptyMember)]))
      : record;
    return isSameArray(members, record) ? record : (members as T);
  }
  let filled: Record<string, unknown> | undefined;
  for (const [key, emptyValue] of Object.entries(empty as object)) {
    const value = (record as Record<string, unknown>)[key];
    const filledValue = fill(value, emptyValue, isComplete);
    if (filledValue !== value) (filled ??= { ...(record as Record<string, unknown>) })[key] = filledValue;
  }
  return (filled as T | undefined) ?? record;
}

/** Applies `fillRecord` or `fillChanges` to each record of a map. */
export function fillRecords<M extends ById<unknown> | null | undefined>(
  records: M,
  empty: object,
  fillOne = fillRecord,
): M {
  let filled: ById<unknown> | undefined;
  for (const [id, record] of Object.entries(records ?? {})) {
    const filledRecord = record && fillOne(record, empty);
    if (filledRecord !== record) (filled ??= { ...records })[id] = filledRecord;
  }
  return (filled as M | undefined) ?? records;
}
