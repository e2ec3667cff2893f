import { TaskQueryClient } from "@/client/routes/work";
import type { Result } from "@/common/result";
import type { Id } from "@/records/common";
import type { Task } from "@/records/tasks";
import { getAllTasks } from "@/store/tasks/selectors";
import type { Thunk } from "@/store/types";
import { getCurrentUserId } from "@/store/users/selectors";

import { makeIdempotentCreator } from "../makeIdempotentCreator";
import { ask } from "../request";
import { deleteTask } from "./taskChanges";

export interface NewTask {
  task: Partial<Task>;
  parent_ids: Id[];
}

/**
 * Creates a task, with or without subtasks, only once, however often the request is sent, even with a changed `body`.
 *
 *     const create = makeTaskCreator(createTask);
 *     const { data, error } = await dispatch(create(body)); // after a failure, call `create` again
 */
export const makeTaskCreator = <Body extends { task: { name?: string } }>(
  send: (body: Body) => Thunk<Promise<Result<Task>>>,
) =>
  makeIdempotentCreator<Body, Task>({
    send,
    loadNewest: ({ task: { name = "" } }) =>
      ask((enterpriseId) => {
        const newest = { term: name, order_by: { field: "create_at", asc: false }, start: 0, count: 20 };
        return TaskQueryClient.loadCriteriaTaskList(enterpriseId, newest);
      }),
    isMade: (made, { task: { name = "" } }, state) =>
      made.name === name && made.creator_id === getCurrentUserId(state),
    getKnown: getAllTasks,
    remove: ({ id }) => deleteTask(id),
  });
