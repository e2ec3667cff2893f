import { TaskClient, TaskQueryClient } from "@/client/routes/work";
import type { Id } from "@/records/common";
import type { Task, TaskPaths } from "@/records/tasks";
import { batchActions } from "@/store/batchActions";
import { arrToIdProfileRecord } from "@/store/dataHelpers";
import { receivedTaskPaths, receivedTasks } from "@/store/tasks/actions";
import { getTaskPath } from "@/store/tasks/selectors";
import type { Thunk } from "@/store/types";

import { load, type Loaded } from "../load";
import { ask, request } from "../request";

/** The ways from the top to these tasks, with the tasks on them; what is known is not asked for again. */
export const loadTaskPathsIfNeed = (taskIds: Id[]) =>
  request(async (dispatch, getState): Promise<TaskPaths> => {
    const missing = taskIds.filter((id) => !getTaskPath(getState(), id));
    if (!missing.length) return { tasks: {}, paths: {} };
    const reply = await TaskQueryClient.loadTaskPaths(missing);
    const none = Object.fromEntries(missing.map((id) => [id, []]));
    dispatch(batchActions([receivedTasks(reply.tasks), receivedTaskPaths({ ...none, ...reply.paths })]));
    return reply;
  });

/** The store follows when the service reports the task again. */
export const restoreTask = (taskId: Id) => ask(() => TaskClient.restoreTask(taskId));

/** The task with all that lies below it. */
export const loadTaskTree = (taskId: Id): Thunk<Promise<Loaded<Task>>> =>
  load(
    true,
    () => TaskQueryClient.loadTaskTree(taskId),
    (task) => [receivedTasks(arrToIdProfileRecord([task], ({ id }) => id))],
  );
