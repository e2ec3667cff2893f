import { TaskClient } from "@/client/routes/work";
import type { Result } from "@/common/result";
import type { ById, Id } from "@/records/common";
import type { Task, TemplateNode } from "@/records/tasks";
import { insertChannelRelations, removeChannelParents } from "@/store/channels/actions";
import type { Thunk } from "@/store/types";

import type { NewTask } from "./makeTaskCreator";
import { ask, change, changeParticipants, removal, retryIfUnanswered, request } from "../request";

// These changes reach the store through events from the service.

export const createTask = (body: NewTask) =>
  ask((enterprise_id) => TaskClient.createTask({ ...body, enterprise_id }));

/** Creates a task with everything below it. */
export const createTaskTree = ({ task }: { task: TemplateNode }): Thunk<Promise<Result<Task>>> =>
  ask(async (enterprise_id) => {
    const [root] = await TaskClient.createTasks({ channels: [task], enterprise_id });
    return root!;
  });

/** The new values by field id. */
type Changes = Record<string, unknown>;

const changeTask = (taskId: Id, send: () => Promise<unknown>) => change(`tasks/${taskId}`, send);

/** Changes the fields of a task. An emptied field is null, because `undefined` is not sent. */
export const modifyTask = (taskId: Id, changes: Changes) =>
  changeTask(taskId, () => TaskClient.modifyTask(taskId, changes));

// For fields with several values, such as people, these add values, remove values, or replace all of them.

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

/** Moves a task behind its sibling `previousId`; "" puts the task first. */
export const orderTask = (parentId: Id, taskId: Id, previousId: Id | "" = "") =>
  ask(() => TaskClient.orderTask(parentId, taskId, previousId));

// These also update the store, so that visible trees change immediately. The event repeats the same change.

/** `previousIds` holds the sibling before the task, by parent: "" puts the task first, a missing one puts it last. */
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
