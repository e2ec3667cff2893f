import * as changes from "@/actions/work/taskChanges";
import type { Result } from "@/common/result";
import { showOperateResult } from "@/navigation/helpers";
import type { Id } from "@/records/common";
import type { DataField } from "@/records/definitions";
import { getTaskById } from "@/store/tasks/selectors";
import type { AppStore, Thunk } from "@/store/types";
import type { TaskValues } from "@/ui/task_fields/taskValues";

/** The fields of a task as the store has them. A change goes to the service, whose event brings it back. */
export function makeStoredTaskValues(store: AppStore, taskId: Id): TaskValues {
  const send = async (name: string, change: Thunk<Promise<Result<unknown>>>) => {
    const { error } = await store.dispatch(change);
    if (error) void showOperateResult(false, `修改${name}失败!, 请稍后重试`);
    return !error;
  };
  const holdsSeveral = ({ form_type }: DataField) => form_type === "Staff" || form_type === "MultiSelect";

  return {
    taskId,
    getTask: () => getTaskById(store.getState(), taskId),
    getError: () => undefined,
    subscribe: store.subscribe,
    change: (field, value) =>
      send(
        field.name,
        holdsSeveral(field)
          ? changes.modifyTaskMultipleValues(taskId, { [field.id]: value })
          : // What is undefined would not be sent.
            changes.modifyTask(taskId, { [field.id]: value ?? null }),
      ),
    addPeople: ({ id, name }, userIds) =>
      void send(name, changes.increaseTaskMultipleValues(taskId, { [id]: userIds })),
    removePeople: ({ id, name }, userIds) =>
      void send(name, changes.decreaseTaskMultipleValues(taskId, { [id]: userIds })),
    changeGoalUnit: (goal_unit) => void send("单位", changes.modifyTask(taskId, { goal_unit })),
  };
}
