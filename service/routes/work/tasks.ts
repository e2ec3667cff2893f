/** Reading tasks and projects: lists, trees, paths and watches. `taskChanges` changes them. */
import { z } from "zod";

import { condition, matchesFilter } from "./taskFilter";
import { peopleOf } from "./taskRules";
import type { Id, Ms } from "../../../src/records/common";
import type { Task, TaskPaths } from "../../../src/records/tasks";
import { assertStaff, parentsOf, readableChannel, rootsOf, sees } from "../../core/access";
import { data, newId, nextNumber, placeBelow, tick } from "../../core/data";
import { fail, route } from "../../core/http";
import { emit } from "../../core/hub";
import { ids, pagination } from "../../core/shapes";
import { createChannel } from "../messaging/channels";

/** The task as clients receive it. */
export function taskView(task: Task): Task {
  const last_post_id = data.channels.get(task.id)?.posts.at(-1)?.id ?? 0;
  const leaf = !childrenOf(task.id).length;
  return { ...task, last_post_id, leaf };
}

export function childrenOf(id: Id): Task[] {
  return (data.children.get(id) ?? []).flatMap((child) => {
    const task = data.tasks.get(child);
    return task && task.status !== "Deleted" ? [task] : [];
  });
}

/** The task and all below it, each once. */
export const listTree = (task: Task): Task[] => [
  ...new Set([task, ...childrenOf(task.id).flatMap((child) => listTree(child))]),
];

/** Whether the task has dates and overlaps the time span, whose end is exclusive. */
export const overlapsPeriod = ({ begin_at, end_at }: Task, from: Ms, to: Ms) =>
  !!(begin_at || end_at) && (begin_at ?? end_at!) < to && (end_at ?? begin_at!) >= from;

export function treeView(task: Task): Task {
  return { ...taskView(task), children: childrenOf(task.id).map(treeView) };
}

/** Creates a task and its channel, whose first members are the people of the task. */
export function createTask(
  values: Partial<Task> & Pick<Task, "name" | "enterprise_id" | "creator_id">,
  parentIds: Id[] = [],
): Task {
  const now = values.create_at ?? tick();
  const task: Task = {
    id: newId(),
    module: "Tasks",
    type: "Task",
    status: "Init",
    status_ex: "未开始",
    priority: 2,
    progress: 0,
    create_at: now,
    // Later than any record that clients still hold from before a restart, because clients keep the latest one.
    update_at: tick(),
    admin_ids: [],
    participant_ids: [],
    leaf: true,
    props: {},
    last_post_id: 0,
    ...values,
  };
  data.tasks.set(task.id, task);
  for (const parent of parentIds) placeBelow(parent, task.id);
  const member_ids = peopleOf(task);
  const { id, enterprise_id, name } = task;
  createChannel({ id, enterprise_id, type: "Task", name, member_ids, create_at: now, update_at: now });
  return task;
}

const listRequest = pagination.extend({
  conditions: condition.optional(),
  order_by: z.object({ field: z.string(), asc: z.boolean() }).optional(),
  term: z.string().optional(),
});

const sortKeys = ["begin_at", "end_at", "finish_at", "priority"] as const;

function sortTasks(tasks: Task[], { field, asc }: { field: string; asc: boolean }): Task[] {
  const key = sortKeys.find((k) => k === field) ?? "create_at";
  const direction = asc ? 1 : -1;
  const byId = (a: Task, b: Task) => (a.id < b.id ? -1 : 1);
  return tasks.sort((a, b) => {
    const [x = Infinity, y = Infinity] = [a[key], b[key]];
    return (x === y ? 0 : direction * (x - y)) || direction * (a.create_at - b.create_at) || byId(a, b);
  });
}

route("POST /enterprises/:e/tasks/list", ({ userId, params, body }) => {
  assertStaff(params.e, userId);
  const { conditions, order_by, term, start, count } = body(listRequest);
  const found = [...data.tasks.values()].filter(
    (task) =>
      task.enterprise_id === params.e &&
      peopleOf(task).includes(userId) &&
      sees(userId, task.id) &&
      (!term || task.name.includes(term)) &&
      matchesFilter(conditions, task),
  );
  return sortTasks(found, order_by ?? { field: "create_at", asc: false })
    .slice(start, start + count)
    .map(taskView);
});

// --- Parents, paths and trees ---

export const seenParents = (userId: Id, taskId: Id) => parentsOf(taskId).filter((id) => sees(userId, id));

/** The paths to the task, each from its root, with only the ancestors that the user sees. */
function pathsTo(userId: Id, taskId: Id): Id[][] {
  return seenParents(userId, taskId).flatMap((parent) => {
    const above = pathsTo(userId, parent);
    return above.length ? above.map((path) => [...path, parent]) : [[parent]];
  });
}

function pathsOf(userId: Id, ids: Id[]): TaskPaths {
  const result: TaskPaths = { tasks: {}, paths: {} };
  for (const id of ids) {
    if (!data.tasks.has(id) || !sees(userId, id)) continue;
    const paths = pathsTo(userId, id);
    result.paths[id] = paths;
    for (const task of [id, ...paths.flat()]) result.tasks[task] = taskView(data.tasks.get(task)!);
  }
  return result;
}

export function readableTask(userId: Id, id: Id): Task {
  readableChannel(userId, id);
  return data.tasks.get(id) ?? fail(404, "not_found");
}

route("POST /tasks/path", ({ userId, body }) => pathsOf(userId, body(ids)));

route("GET /tasks/:t/path", ({ userId, params }) => pathsOf(userId, [readableTask(userId, params.t).id]));

const seenTasks = (userId: Id, ids: Id[]) =>
  ids.flatMap((id) => (sees(userId, id) ? (data.tasks.get(id) ?? []) : []));

route("GET /tasks/:t", ({ userId, params }) => taskView(readableTask(userId, params.t)));

for (const tree of ["tree", "compare_tree"] as const)
  route(`GET /tasks/:t/${tree}`, ({ userId, params }) => treeView(readableTask(userId, params.t)));

route("GET /tasks/:t/parents", ({ userId, params }) => seenTasks(userId, parentsOf(params.t)).map(taskView));

route("POST /tasks", ({ userId, body }) => seenTasks(userId, body(ids)).map(taskView));

route("POST /tasks/tree", ({ userId, body }) => seenTasks(userId, body(ids)).map(treeView));

/** The user's trees whose roots overlap the time span. */
route("GET /enterprises/:e/tasks/rooted/:from/:to", ({ userId, params }) => {
  assertStaff(params.e, userId);
  return seenTasks(userId, [...rootsOf(userId, "Task")])
    .filter(
      (task) =>
        task.enterprise_id === params.e && overlapsPeriod(task, Number(params.from), Number(params.to)),
    )
    .map(treeView);
});

route("GET /watches/My", ({ userId }) => data.watches.get(userId) ?? []);

for (const [method, watched] of [
  ["PUT", true],
  ["DELETE", false],
] as const) {
  route(`${method} /tasks/:t/watch/My`, ({ userId, params }) => {
    const { id: task_id, enterprise_id } = readableTask(userId, params.t);
    const watches = data.watches.get(userId) ?? [];
    const existing = watches.find((watch) => watch.channel_id === task_id);
    if (watched === !!existing) return;
    const { id } = existing ?? { id: nextNumber("watches") };
    const others = watches.filter((watch) => watch !== existing);
    data.watches.set(userId, watched ? [...others, { id, channel_id: task_id }] : others);
    emit("task_watch", { to: [userId], enterprise_id }, { id, task_id, type: "My", watched });
  });
}
