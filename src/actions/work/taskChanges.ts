import { TaskClient } from "@/client/routes/work";
import type { Result } from "@/common/result";
import type { ById, Id } from "@/records/common";
import type { Task, TemplateNode } from "@/records/tasks";
import { insertChannelRelations, removeChannelParents } from "@/store/channels/actions";
import type { Thunk } from "@/store/types";

import type { NewTask } from "./makeTaskCreator";
import { ask, change, changeParticipants, removal, retryIfUnanswered, request } from "../request";

// The store follows when the service reports the change.

export const createTask = (body: NewTask) =>
  ask((enterprise_id) => TaskClient.createTask({ ...body, enterprise_id }));

/** The task with all that lies below it. */
export const createTaskTree = ({ task }: { task: TemplateNode }): Thunk<Promise<Result<Task>>> =>
  ask(async (enterprise_id) => {
    const [root] = await TaskClient.createTasks({ channels: [task], enterprise_id });
    return root!;
  });

/** By field id. */
type Changes = Record<string, unknown>;

const changeTask = (taskId: Id, send: () => Promise<unknown>) => change(`tasks/${taskId}`, send);

/** An emptied field is null; `undefined` would not be sent. */
export const modifyTask = (taskId: Id, changes: Changes) =>
  changeTask(taskId, () => TaskClient.modifyTask(taskId, changes));

// The values of fields that hold several, such as people: those to add, to take out, or all of them.

export const increaseTaskMultipleValues = (taskId: Id, values: Changes) =>
  changeTask(taskId, () => TaskClient.increaseTaskMultipleValues(taskId, values));

export const decreaseTaskMultipleValues = (taskId: Id, values: Changes) =>
  changeParticipants(`tasks/${taskId}`, () => TaskClient.decreaseTaskMultipleValues(taskId, values));

export const modifyTaskMultipleValues = (taskId: Id, values: Changes) =>
  changeParticipants(`tasks/${taskId}`, () => TaskClient.modifyTaskMultipleValues(taskId, values));

export const finishTask = (taskId: Id) => changeTask(taskId, () => TaskClient.finishTask(taskId));

export const finishTasks = (body: unknown) => ask(() => TaskClient.finishTasks(body));

export const deleteTask = (taskId: Id) => removal(() => TaskClient.deleteTask(taskId));

export const restoreTask = (taskId: Id) => changeTask(taskId, () => TaskClient.restoreTask(taskId));

/** `previousId` is the sibling that comes before; "" puts the task first. */
export const orderTask = (parentId: Id, taskId: Id, previousId: Id | "" = "") =>
  ask(() => TaskClient.orderTask(parentId, taskId, previousId));

// Trees on the screen follow at once: the event says the same again.

/** `previousIds` names per parent the sibling that comes before: "" puts the task first, none puts it last. */
export const addParentTasks = (
  taskId: Id,
  parentIds: Id[],
  previousIds?: ById<Id>,
): Thunk<Promise<Result<unknown>>> =>
  retryIfUnanswered(
    request(async (dispatch) => {
      const reply = await TaskClient.addParentTasks(taskId, parentIds, previousIds);
      for (const id of parentIds) dispatch(insertChannelRelations(id, previousIds?.[id], taskId));
      return reply;
    }),
  );

export const removeParentTasks = (taskId: Id, parentIds: Id[]) =>
  retryIfUnanswered(
    request(async (dispatch) => {
      const reply = await TaskClient.removeParentTasks(taskId, parentIds);
      dispatch(removeChannelParents(parentIds, taskId));
      return reply;
    }),
  );
