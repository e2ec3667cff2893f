import { TaskClient } from "@/client/routes/work";
import type { Id } from "@/records/common";

import { ask } from "../request";

/** The fields of a task by id; an emptied one is null. The store follows when the service reports the task again. */
export const modifyTask = (taskId: Id, changes: Record<string, unknown>) =>
  ask(() => TaskClient.modifyTask(taskId, changes));
