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

/** With the parents that the user has given it. */
export type CreatedTask = Task & Pick<NewTask, "parent_ids">;

/** Asks for a task in the creation form and creates it. Undefined when the user has left the form. */
export const createTaskByForm =
  (start: Start): Thunk<Promise<CreatedTask | undefined>> =>
  async (dispatch, getState) => {
    const create = makeTaskCreator(createTask);
    let entered: NewTask | undefined;
    for (;;) {
      entered = await askFor("CreateTask", { ...start, entered });
      if (!entered) return undefined;
      // Asks before the browser leaves the page, because the closed form no longer holds the input.
      const letPageGo = preventReload();
      const { data, error } = await dispatch(create(entered));
      letPageGo();
      if (!error) return { ...data, parent_ids: entered.parent_ids };
      // What was written belongs to somebody who has signed out, or left the company, meanwhile.
      if (error.isOutdated) return undefined;

      const dataMeta = getCollaborationDataMetaByKey(getState(), entered.task.type ?? "");
      alert(`${dataMeta?.module === "Projects" ? "项目" : "任务"}创建失败`);
    }
  };
