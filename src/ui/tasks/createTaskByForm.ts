import { TaskClient } from "@/client/routes/work";
import { askFor } from "@/navigation/askFor";
import type { Id } from "@/records/common";
import type { Task } from "@/records/tasks";
import type { Thunk } from "@/store/types";

interface Start {
  defaultTask?: Partial<Task>;
  name?: string;
  parentId?: Id;
}

/** Asks for a task in the creation form and creates it. Undefined when the user has left the form. */
export const createTaskByForm =
  (start: Start): Thunk<Promise<Task | undefined>> =>
  async () => {
    const task = (await askFor("CreateTask", start)) as Partial<Task> | undefined;
    if (!task) return undefined;
    return TaskClient.createTask({ task, parent_ids: start.parentId ? [start.parentId] : [] });
  };
