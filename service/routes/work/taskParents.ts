/** The places of tasks in their trees: adding them to parents, removing them, and ordering the children. */
import { z } from "zod";

import { openParent, extendParentDates } from "./taskChanges";
import { readableTask, taskView } from "./tasks";
import type { Id } from "../../../src/records/common";
import { ownWork, parentsOf, readableChannel, rootsOf, sees, viewers } from "../../core/access";
import { data, placeBelow } from "../../core/data";
import { fail, route } from "../../core/http";
import { emit } from "../../core/hub";
import { ids } from "../../core/shapes";
import { without } from "../messaging/members";

const isBelow = (id: Id, taskId: Id): boolean =>
  id === taskId || parentsOf(id).some((parent) => isBelow(parent, taskId));

const leafOf = (id: Id) => ({ id, leaf: taskView(data.tasks.get(id)!).leaf });

/** Changes the parents of a task, and calls `notify` for each user who sees them, with how the user's roots changed. */
function changeParents(
  taskId: Id,
  parentIds: Id[],
  change: () => void,
  notify: (to: Id, seenParentIds: Id[], roots: { removed: Id[]; added: Id[] }) => void,
) {
  const readersOfParents = () => new Set(parentIds.flatMap(viewers));
  const readers = new Set([...readersOfParents(), ...viewers(taskId)]);
  const before = new Map([...readers].map((id) => [id, rootsOf(id, "Task")]));
  const formerReaders = new Set(viewers(taskId));
  change();
  const { enterprise_id } = data.tasks.get(taskId)!;
  const newReaders = [...readersOfParents()].filter((id) => !formerReaders.has(id) && sees(id, taskId));
  // The events about the link contain only the task's id, and these users don't have the task yet.
  emit(
    "task_updated",
    { to: newReaders, enterprise_id, channel_id: taskId },
    { task: taskView(data.tasks.get(taskId)!) },
  );
  for (const reader of readersOfParents()) {
    const [old, now] = [before.get(reader)!, rootsOf(reader, "Task")];
    const seen = parentIds.filter((id) => sees(reader, id));
    notify(reader, seen, { removed: without(old, now), added: without(now, old) });
  }
}

route("POST /tasks/:t/parents", ({ userId, params, body }) => {
  const task = readableTask(userId, params.t);
  ownWork(userId, task.id);
  const { parent_ids: sent, previous_ids } = body(
    z.object({ parent_ids: ids, previous_ids: z.record(z.string(), z.string()).default({}) }),
  );
  const parents = sent.map((id) => openParent(userId, id).id);
  if (task.module === "Projects" || parents.some((id) => isBelow(id, task.id)))
    fail(400, "invalid_parent_id");

  const target = { enterprise_id: task.enterprise_id, channel_id: task.id, user_id: userId };
  const link = () => parents.forEach((id) => placeBelow(id, task.id, previous_ids[id]));
  changeParents(task.id, parents, link, (reader, parent_ids, { removed }) => {
    const parent_properties = parent_ids.map(leafOf);
    const payload = { task_id: task.id, parent_ids, previous_ids, parent_properties };
    emit(
      "task_parents_link_child",
      { ...target, to: [reader] },
      { ...payload, not_rooted_task_ids: removed },
    );
  });
  emit("task_link_parents", { ...target, to: viewers(task.id) }, { task_id: task.id });
  extendParentDates(task, userId, { child_added: true });
});

route("DELETE /tasks/:t/parents", ({ userId, params, body }) => {
  const task = readableTask(userId, params.t);
  ownWork(userId, task.id);
  const parents = body(z.object({ parent_ids: ids })).parent_ids.filter((id) =>
    parentsOf(task.id).includes(id),
  );
  const target = { enterprise_id: task.enterprise_id, channel_id: task.id, user_id: userId };
  const unlink = () => {
    for (const id of parents) {
      const children = data.children.get(id)!;
      data.children.set(
        id,
        children.filter((child) => child !== task.id),
      );
    }
  };
  changeParents(task.id, parents, unlink, (reader, parent_ids, { added }) => {
    const parent_properties = parent_ids.map(leafOf);
    const payload = { task_id: task.id, parent_ids, parent_properties };
    emit("task_parents_remove_child", { ...target, to: [reader] }, { ...payload, rooted_task_ids: added });
  });
  emit("task_remove_parents", { ...target, to: viewers(task.id) }, { task_id: task.id, parent_ids: parents });
});

route("POST /tasks/:t/order", ({ userId, params, body }) => {
  const parent = readableChannel(userId, params.t);
  ownWork(userId, parent.id);
  const { id: task_id, previous_id } = body(z.object({ id: z.string(), previous_id: z.string() }));
  if (!data.children.get(parent.id)?.includes(task_id)) fail(400, "invalid_params");
  placeBelow(parent.id, task_id, previous_id);
  const target = { to: viewers(parent.id), enterprise_id: parent.enterprise_id, channel_id: parent.id };
  emit("task_order", target, { parent_id: parent.id, task_id, previous_id });
});
