/** Creating, changing, finishing, deleting and restoring tasks, with the changes that follow in other tasks. */
import { z } from "zod";

import { withdrawSendings } from "./notices";
import {
  fieldOf,
  firstStatusEx,
  isCustom,
  mayDelete,
  mayWrite,
  metaOf,
  peopleOf,
  statusOf,
} from "./taskRules";
import { childrenOf, createTask, listTree, readableTask, seenParents, taskView, treeView } from "./tasks";
import type { Id } from "../../../src/records/common";
import type { DataField } from "../../../src/records/definitions";
import type { Task } from "../../../src/records/tasks";
import { assertStaff, parentsOf, sees, viewers } from "../../core/access";
import { data, isStaff, nextNumber, personOf, placeBelow, tick } from "../../core/data";
import { fail, route } from "../../core/http";
import { emit } from "../../core/hub";
import { addPost, type NewPost } from "../../core/posts";
import { ids, time } from "../../core/shapes";
import { changeMembers } from "../messaging/members";
import { recordLastUsed } from "../system/lastUsed";

/** By field id. */
const fieldValues = z.record(z.string(), z.unknown());
type Values = z.infer<typeof fieldValues>;

// --- The values of fields ---

const option = z.union([z.string(), z.number()]);

/** Fields of other types accept any value. */
const shapesOf = (task: Task): { [Type in DataField["type"]]?: z.ZodType } => ({
  Text: z.string(),
  Number: z.number(),
  Date: time,
  Bool: z.boolean(),
  Select: option,
  MultiSelect: z.array(option),
  Staff: z.array(z.string().refine((id) => isStaff(task.enterprise_id, id))),
  Status: z.string().refine((value) => statusOf(task, value)),
});

const meetsRules = ({ value_rules }: DataField, value: unknown) =>
  !value_rules.some(
    ({ type, value: limit }) =>
      (type === "min" && Number(value) < Number(limit)) || (type === "max" && Number(value) > Number(limit)),
  );

/** The values of emptied fields. All others become `undefined`. */
const emptyValues: Values = { admin_ids: [], participant_ids: [], progress: 0 };

/** Returns the task with these values. `undefined`, `null` and blank texts empty a field. */
function withValues(task: Task, values: Values): Task {
  const next: Task & Values = { ...task, props: { ...task.props } };
  // The type is set first, because the other fields depend on it.
  if (values.type && values.type !== task.type) {
    next.type = String(values.type);
    const meta = metaOf(next);
    if (!meta || meta.delete_at || meta.module === "Staffs") fail(400, "invalid_type");
    next.module = meta.module;
    if (!statusOf(next, next.status_ex)) next.status_ex = firstStatusEx(next, task.status);
  }
  const shapes = shapesOf(next);
  for (const [id, value] of Object.entries(values)) {
    const field = fieldOf(next, id);
    const isEmpty = value === null || value === undefined || (typeof value === "string" && !value.trim());
    const isRequired =
      ["type", "status_ex"].includes(id) ||
      field.value_rules.some((rule) => rule.type === "required" && rule.value);
    // The unit belongs to the field of the goal, but is a text.
    const isUnit = id === "goal_unit";
    const shape = shapes[isUnit ? "Text" : field.type];
    const isInvalid = shape?.safeParse(value).success === false || (!isUnit && !meetsRules(field, value));
    if (isEmpty ? isRequired : isInvalid) fail(400, "invalid_field");
    const place: Values = isUnit || isCustom(field) ? next.props : next;
    place[id] = isEmpty ? emptyValues[id] : value;
  }
  next.status = statusOf(next, next.status_ex) ?? next.status;
  if (next.status !== "Finished") next.finish_at = undefined;
  else if (task.status !== "Finished") next.finish_at = tick();
  return next;
}

// --- Changes and what follows from them ---

/** The parent or subtask whose change caused the change of this task. */
interface Cause {
  channel: Pick<Task, "id" | "name">;
  /** Whether that subtask has just been added. */
  child_added?: boolean;
}

const causeOf = ({ id, name }: Task, more: Partial<Cause> = {}): Cause => ({
  channel: { id, name },
  ...more,
});

const getUndeletedParents = (task: Task) =>
  parentsOf(task.id).flatMap((id) => {
    const parent = data.tasks.get(id);
    return parent && parent.status !== "Deleted" ? [parent] : [];
  });

/** Changes a task for a member, and the parents and subtasks that must follow. Notifies everybody concerned. */
function changeTask(task: Task, operatorId: Id, values: Values, cause?: Cause): void {
  const old = { ...task };
  const next = withValues(task, values);
  const channel = data.channels.get(task.id)!;
  const isMember = (id: Id) => channel.member_ids.includes(id);
  const [before, after] = [peopleOf(task), peopleOf(next)];
  // Leaves out `creator_id`: a creator who has left the task joins again when another field names them.
  const peopleWithoutCreator = (one: Task) => peopleOf({ ...one, creator_id: "" });
  const joined = peopleWithoutCreator(next).filter(
    (id) => !peopleWithoutCreator(task).includes(id) && !isMember(id),
  );
  const left = before.filter((id) => !after.includes(id) && isMember(id));
  changeMembers(channel, operatorId, joined, left, () => {
    Object.assign(task, next);
    channel.name = task.name;
  });
  for (const post of postsAbout(old, task, operatorId, cause))
    addPost(channel, { user_id: operatorId, ...post });

  const enters = (status: Task["status"], one: Task) => one.status === status && old.status !== status;
  if (enters("Finished", task)) {
    for (const child of childrenOf(task.id)) changeStatus("Finished", child, operatorId, causeOf(task));
    const props = { childChannel: causeOf(task).channel };
    if (!cause)
      for (const { id } of getUndeletedParents(task))
        addPost(data.channels.get(id)!, { user_id: operatorId, type: "system_finish_channel", props });
  } else if (old.status === "Finished") reopenParents(task, operatorId);
  extendParentDates(task, operatorId);
}

/** Reopens finished parents, because a task can't be finished while a subtask is open. */
function reopenParents(task: Task, operatorId: Id): void {
  if (task.status === "Finished") return;
  for (const parent of getUndeletedParents(task))
    if (parent.status === "Finished") changeStatus("InProgress", parent, operatorId, causeOf(task));
}

function changeStatus(status: Task["status"], task: Task, operatorId: Id, cause?: Cause): void {
  const status_ex = firstStatusEx(task, status);
  if (task.status !== status && status_ex) changeTask(task, operatorId, { status_ex }, cause);
}

/** Extends the parents' dates: a parent begins no later and ends no earlier than its subtasks. */
export function extendParentDates(task: Task, operatorId: Id, more: Partial<Cause> = {}): void {
  for (const parent of getUndeletedParents(task)) {
    const { begin_at: from, end_at: to } = parent;
    const values: Values = {};
    if (task.begin_at && from && task.begin_at < from) values.begin_at = task.begin_at;
    if (task.end_at && to && task.end_at > to) values.end_at = task.end_at;
    if (Object.keys(values).length) changeTask(parent, operatorId, values, causeOf(task, more));
  }
}

/** The system posts about a change in the task's channel. */
function postsAbout(old: Task, now: Task, operatorId: Id, cause?: Cause): Pick<NewPost, "type" | "props">[] {
  const person = (id?: Id) => (id ? personOf(now.enterprise_id, id) : undefined);
  const actor = cause ?? { operator: person(operatorId) };
  const { name, purpose, priority, progress, status, status_ex, begin_at, end_at } = now;
  const [beginChanged, endChanged] = [begin_at !== old.begin_at, end_at !== old.end_at];
  const times = {
    old_begin_at: old.begin_at,
    new_begin_at: begin_at,
    old_end_at: old.end_at,
    new_end_at: end_at,
  };
  const isMoved = !cause && end_at! - old.end_at! === begin_at! - old.begin_at!;
  const combinedType = cause?.child_added ? "system_time_at_channel" : isMoved && "system_delay_channel";
  const isCombined = beginChanged && endChanged && !!combinedType;
  const [goal, oldGoal] = [now.props.goal_value, old.props.goal_value];
  const finished = status === "Finished";
  const reopened = old.status === "Finished" && !finished;

  const lines: [happened: unknown, type: string, props?: object][] = [
    [name !== old.name, "system_patch_channel", { new_name: name }],
    [purpose && purpose !== old.purpose, "system_patch_channel", { new_purpose: purpose }],
    [isCombined, combinedType || "", times],
    [beginChanged && begin_at && !isCombined, "system_begin_at_channel", times],
    [endChanged && end_at && !isCombined, "system_end_at_channel", times],
    [
      now.admin_ids[0] && now.admin_ids[0] !== old.admin_ids[0],
      "system_change_channel_admin",
      { old_admin_member: person(old.admin_ids[0]), new_admin_member: person(now.admin_ids[0]) },
    ],
    [
      priority && priority !== old.priority,
      "system_priority_channel",
      { old_priority: old.priority, new_priority: priority },
    ],
    [
      progress !== old.progress,
      "system_progress_channel",
      { old_progress: old.progress, new_progress: progress },
    ],
    [
      goal !== undefined && goal !== oldGoal,
      "system_update_ch_goal_value",
      { old_goal_value: oldGoal, goal_value: goal, goal_unit: now.props.goal_unit },
    ],
    [old.props.goal && !now.props.goal, "system_remove_ch_goal"],
    [finished && old.status !== "Finished", "system_finish_channel"],
    [reopened, "system_reopen_channel"],
    [
      status_ex !== old.status_ex && !finished && !reopened,
      "system_update_ch_custom_status",
      { old_custom_status: old.status_ex, custom_status: status_ex },
    ],
  ];
  return lines.flatMap(([happened, type, props]) =>
    happened ? [{ type, props: { ...actor, ...props } }] : [],
  );
}

// --- Routes for one task ---

function assertWritable(task: Task, userId: Id, fieldIds: string[]): void {
  if (!fieldIds.every((id) => mayWrite(task, userId, fieldOf(task, id)))) fail(403, "invalid_authority");
}

function modify(userId: Id, taskId: Id, getValues: (task: Task) => Values): void {
  const task = readableTask(userId, taskId);
  const values = getValues(task);
  assertWritable(task, userId, Object.keys(values));
  changeTask(task, userId, values);
}

route("POST /tasks/:t/modify", ({ userId, params, body }) =>
  modify(userId, params.t, () => body(fieldValues)),
);

const union = (old: unknown[], given: unknown[]) => [...new Set([...old, ...given])];

for (const [path, combine] of [
  ["increase", union],
  ["decrease", (old: unknown[], given: unknown[]) => old.filter((value) => !given.includes(value))],
  ["full", (_old: unknown[], given: unknown[]) => union([], given)],
] as const) {
  route(`POST /tasks/:t/multiple/${path}`, ({ userId, params, body }) =>
    modify(userId, params.t, (task) => {
      const listOf = (value: unknown) => (Array.isArray(value) ? value : []);
      const changed = Object.entries(body(fieldValues)).map(([id, given]) => {
        const place: Values = isCustom(fieldOf(task, id)) ? task.props : { ...task };
        return [id, combine(listOf(place[id]), listOf(given))];
      });
      return Object.fromEntries(changed);
    }),
  );
}

function finish(userId: Id, taskIds: Id[]): void {
  const tasks = taskIds.map((id) => readableTask(userId, id));
  for (const task of tasks) assertWritable(task, userId, ["status_ex"]);
  for (const task of tasks) changeStatus("Finished", task, userId);
}

route("PUT /tasks/:t/finish", ({ userId, params }) => finish(userId, [params.t]));

route("POST /tasks/finish", ({ userId, body }) => finish(userId, body(ids)));

// --- New tasks ---

const seenParent = (userId: Id, id: Id): Task =>
  (sees(userId, id) && data.tasks.get(id)) || fail(400, "invalid_parent_id");

/** A parent to which a task can be moved. */
export function openParent(userId: Id, id: Id): Task {
  const parent = seenParent(userId, id);
  return parent.status === "Finished" ? fail(400, "invalid_parent_id") : parent;
}

/** Sends the new trees to everybody who sees them, each under the parents that this user sees. */
export function announceTrees(tasks: Task[], operatorId: Id): void {
  const announced = new Set(tasks.map(({ id }) => id));
  for (const task of tasks) {
    const { id, enterprise_id } = task;
    const target = { enterprise_id, channel_id: id, user_id: operatorId };
    for (const userId of viewers(id)) {
      const seen = seenParents(userId, id);
      // A task whose parents are all announced arrives as a part of their trees.
      const parent_ids = seen.filter((parent) => !announced.has(parent));
      if (seen.length && !parent_ids.length) continue;
      const parent_properties = parent_ids.map((parent) => ({ id: parent, leaf: false }));
      const to = { ...target, to: [userId] };
      if (!parent_ids.length) emit("task_created", to, { task: treeView(task) });
      else emit("task_parents_add_child", to, { task: treeView(task), parent_ids, parent_properties });
    }
  }
}

/** A new task also has values by field id. Those of the company's own fields may be in `props`. */
const newTask = z.looseObject({
  name: z.string().default(""),
  type: z.string().default("Task"),
  props: fieldValues.default({}),
  member_work_hours: z
    .array(z.object({ user_id: z.string(), est_work_hours: z.number().nullable() }))
    .default([]),
  get children(): z.ZodDefault<z.ZodArray<typeof newTask>> {
    return z.array(newTask).default([]);
  },
});
type NewTask = z.infer<typeof newTask>;

interface Draft {
  values: Task;
  hours: NewTask["member_work_hours"];
  children: Draft[];
}

/** Prepares a task that a client has sent, with its subtasks, and refuses invalid values. */
function draftTree(sent: NewTask, enterprise_id: Id, creator_id: Id, isBelow: boolean): Draft {
  const { name, type, children, member_work_hours: hours } = sent;
  if (!name.trim()) fail(400, "invalid_name");
  const meta = metaOf({ enterprise_id, type }) ?? fail(400, "invalid_type");
  if (meta.delete_at || meta.module === "Staffs") fail(400, "invalid_type");
  if (meta.module === "Projects" && isBelow) fail(400, "invalid_parent_id");

  const blank = {
    enterprise_id,
    type,
    module: meta.module,
    status: "Init",
    admin_ids: [],
  } as unknown as Task;
  const status_ex = firstStatusEx(blank, "Init");
  const start = { ...blank, participant_ids: [], creator_id, priority: 2, progress: 0, status_ex };
  const allValues: Values = { ...sent.props, ...sent };
  const givenIds = ["goal_unit", ...meta.fields.flatMap(({ id, systemic }) => (systemic ? [] : id))].filter(
    (id) => allValues[id] !== undefined && allValues[id] !== null,
  );
  const values = Object.fromEntries(givenIds.map((id) => [id, allValues[id]]));
  return {
    values: withValues(start, { ...values, name, type }),
    hours,
    children: children.map((child) => draftTree(child, enterprise_id, creator_id, true)),
  };
}

/** Stores the task and its subtasks without notifying anybody. */
function createTaskTree({ values, hours, children }: Draft, parentIds: Id[]): Task {
  const task = createTask(values, parentIds);
  for (const { user_id, est_work_hours } of hours)
    data.workHours.push({
      id: nextNumber("workHours"),
      channel_id: task.id,
      user_id,
      work_hours: null,
      est_work_hours,
    });
  for (const child of children) createTaskTree(child, [task.id]);
  return task;
}

function addCreationPosts(task: Task): void {
  const { id, name, purpose, creator_id } = task;
  const props = { creatorId: creator_id, name, purpose };
  addPost(data.channels.get(id)!, { user_id: creator_id, type: "system_create_channel", props });
  for (const child of childrenOf(id)) addCreationPosts(child);
}

const creation = z.object({
  task: newTask,
  parent_ids: ids.default([]),
  enterprise_id: z.string().optional(),
});

route("POST /tasks/create", ({ userId, body }) => {
  const { task: sent, parent_ids, ...given } = body(creation);
  const parents = parent_ids.map((id) => seenParent(userId, id));
  // The last enterprise is only a fallback, because the user may have opened another one on another device.
  const enterprise_id =
    given.enterprise_id ??
    parents[0]?.enterprise_id ??
    data.accounts.get(userId)!.user.props.last_enterprise_id;
  assertStaff(enterprise_id, userId);
  if (parents.some((parent) => parent.enterprise_id !== enterprise_id)) fail(400, "invalid_parent_id");
  const task = createTaskTree(draftTree(sent, enterprise_id, userId, parents.length > 0), parent_ids);
  recordLastUsed(enterprise_id, userId, "TaskType", [task.type]);
  announceTrees([task], userId);
  addCreationPosts(task);
  reopenParents(task, userId);
  extendParentDates(task, userId, { child_added: true });
  return taskView(task);
});

route("POST /tasks/creates", ({ userId, body }) => {
  const { channels, enterprise_id } = body(
    z.object({ channels: z.array(newTask), enterprise_id: z.string() }),
  );
  assertStaff(enterprise_id, userId);
  const drafts = channels.map((tree) => draftTree(tree, enterprise_id, userId, false));
  const roots = drafts.map((tree) => createTaskTree(tree, []));
  const all = roots.flatMap(listTree);
  const target = { to: all.flatMap(({ id }) => viewers(id)), enterprise_id, user_id: userId };
  emit("tasks_created", target, (reader) => ({
    // A user who sees only a part of a tree gets that part as a tree of its own.
    tasks: all.filter(({ id }) => sees(reader, id) && !seenParents(reader, id).length).map(treeView),
  }));
  roots.forEach(addCreationPosts);
  return all.map(taskView);
});

// --- Deleting and restoring ---

route("DELETE /tasks/:t", ({ userId, params }) => {
  const task = readableTask(userId, params.t);
  if (!mayDelete(task, userId)) fail(403, "invalid_authority");
  const { id: task_id, name: task_name, enterprise_id } = task;
  const deletedTasks = listTree(task);
  const deletedIds = deletedTasks.map(({ id }) => id);
  const idsByReader = new Map(
    deletedIds
      .flatMap(viewers)
      .map((reader) => [reader, deletedIds.filter((id) => sees(reader, id))] as const),
  );
  const parents = getUndeletedParents(task);

  for (const one of deletedTasks) Object.assign(one, { status: "Deleted", update_at: tick() });
  data.deletedWith.set(task_id, deletedIds);
  withdrawSendings(({ channel_id }) => deletedIds.includes(channel_id));
  const target = { enterprise_id, channel_id: task_id, user_id: userId };
  emit("task_deleted", { ...target, to: idsByReader.keys() }, (reader) => ({
    task_ids: idsByReader.get(reader),
  }));
  // The deleted subtasks may have had parents in other trees, too.
  for (const parent of new Set(deletedTasks.flatMap(getUndeletedParents)))
    emit("task_updated", { ...target, to: viewers(parent.id) }, { task: taskView(parent) });
  for (const parent of parents) {
    const props = { operator: personOf(enterprise_id, userId), task_id, task_name, status: "Deleted" };
    addPost(data.channels.get(parent.id)!, { user_id: userId, type: "system_deleted_task", props });
  }
});

route("PUT /tasks/:t/restore", ({ userId, params }) => {
  const task = data.tasks.get(params.t) ?? fail(404, "not_found");
  if (task.status !== "Deleted") return;
  // The members of the parent may restore the task, too: the post about the deletion offers it to them.
  const isParentMember = getUndeletedParents(task).some(({ id }) =>
    data.channels.get(id)!.member_ids.includes(userId),
  );
  if (!isStaff(task.enterprise_id, userId) || !(isParentMember || mayDelete(task, userId)))
    fail(403, "invalid_authority");
  const restored = (data.deletedWith.get(task.id) ?? [task.id]).map((id) => data.tasks.get(id)!);
  for (const one of restored)
    Object.assign(one, { status: statusOf(one, one.status_ex) ?? "Init", update_at: tick() });
  announceTrees(restored, userId);
  const { id: task_id, name: task_name, enterprise_id } = task;
  for (const parent of getUndeletedParents(task)) {
    // Clients have put the task last on receiving the events.
    placeBelow(parent.id, task_id);
    const channel = data.channels.get(parent.id)!;
    for (const post of channel.posts)
      if (post.type === "system_deleted_task" && post.props.task_id === task_id)
        Object.assign(post, { props: { ...post.props, status: task.status }, update_at: tick() });
    const props = { operator: personOf(enterprise_id, userId), task_id, task_name };
    addPost(channel, { user_id: userId, type: "system_restore_task", props });
  }
});
