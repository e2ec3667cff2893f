import { makeTaskCreator, type NewTask } from "@/actions/work/makeTaskCreator";
import { createTask } from "@/actions/work/taskChanges";
import { alert } from "@/navigation/alert";
import { askFor } from "@/navigation/askFor";
import { preventReload } from "@/platform/preventReload";
import type { Id } from "@/records/common";
import type { Task } from "@/records/tasks";
import { getCollaborationDataMetaByKey } from "@/store/data_metas/selectors";
import type { Thunk } from "@/store/types";

interface Start {
  defaultTask?: Partial<Task>;
  name?: string;
  parentId?: Id;
}

/** A created task with the parents that the user has chosen. */
export type CreatedTask = Task & Pick<NewTask, "parent_ids">;

/** Opens the form for a new task and creates the task. Returns undefined if the user leaves the form. */
export const createTaskByForm =
  (start: Start): Thunk<Promise<CreatedTask | undefined>> =>
  async (dispatch, getState) => {
    const create = makeTaskCreator(createTask);
    let entered: NewTask | undefined;
    for (;;) {
      entered = await askFor("CreateTask", { ...start, entered });
      if (!entered) return undefined;
      // The form has closed and no longer prevents a reload, which would lose the input.
      const allowReload = preventReload();
      const { data, error } = await dispatch(create(entered));
      allowReload();
      if (!error) return { ...data, parent_ids: entered.parent_ids };
      // The user who filled in the form has signed out or left the company in the meantime.
      if (error.isOutdated) return undefined;

      const dataMeta = getCollaborationDataMetaByKey(getState(), entered.task.type ?? "");
      alert(`${dataMeta?.module === "Projects" ? "项目" : "任务"}创建失败`);
    }
  };
