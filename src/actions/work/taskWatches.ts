import { TaskWatchClient } from "@/client/routes/work";
import type { Id } from "@/records/common";
import { receivedTaskWatches } from "@/store/tasks/actions";
import type { TaskWatchType } from "@/store/tasks/reducer";

import { change, request } from "../request";

export const loadTaskWatches = (type: TaskWatchType = "My") =>
  request(async (dispatch) => {
    const watches = await TaskWatchClient.loadTaskWatches(type);
    dispatch(receivedTaskWatches(type, watches));
    return watches;
  });

// These changes reach the store through events from the service.

export const watchTask = (taskId: Id, type: TaskWatchType = "My") =>
  change(`watches/${taskId}`, () => TaskWatchClient.watchTask(taskId, type));

export const unwatchTask = (taskId: Id, type: TaskWatchType = "My") =>
  change(`watches/${taskId}`, () => TaskWatchClient.unwatchTask(taskId, type));
