import * as changes from "@/actions/work/taskChanges";
import type { Result } from "@/common/result";
import { SECOND } from "@/constants/general";
import { showOperateResult } from "@/navigation/helpers";
import type { Id } from "@/records/common";
import type { DataField } from "@/records/definitions";
import type { Task } from "@/records/tasks";
import { isSameArray } from "@/store/dataHelpers";
import { getTaskById } from "@/store/tasks/selectors";
import type { AppStore, Thunk } from "@/store/types";
import { getTaskFieldValue } from "@/ui/kit/forms/dataFields";
import { toValues } from "@/ui/task_fields/options";
import { type TaskValues, withValue } from "@/ui/task_fields/taskValues";

const getValues = (task: Task | undefined, field: DataField) =>
  toValues(task && getTaskFieldValue(task, field));

/**
 * Provides the field values of a stored task. A change is sent to the service, whose event then updates the store.
 * Until then, the change is kept here, so that the screen shows it and the next change is based on it.
 */
export function makeStoredTaskValues(store: AppStore, taskId: Id): TaskValues {
  let pendingChanges: { field: DataField; value: unknown }[] = [];
  const listeners = new Set<() => void>();
  const setPendingChanges = (next: typeof pendingChanges) => {
    pendingChanges = next;
    listeners.forEach((listener) => listener());
  };

  let storedTask = getTaskById(store.getState(), taskId);
  /**
   * Drops the oldest pending change of each field whose stored value has changed, because its event has arrived. Kept
   * longer, it would hide what others change next.
   */
  const dropStoredChanges = () => {
    const previousTask = storedTask;
    storedTask = getTaskById(store.getState(), taskId);
    if (storedTask === previousTask) return;
    pendingChanges = pendingChanges.filter(
      ({ field }, i) =>
        pendingChanges.findIndex((one) => one.field.id === field.id) !== i ||
        isSameArray(getValues(previousTask, field), getValues(storedTask, field)),
    );
  };

  const getTask = () => {
    const task = getTaskById(store.getState(), taskId);
    return task && pendingChanges.reduce((next, { field, value }) => withValue(next, field, value), task);
  };
  const getPeople = (field: DataField) => getValues(getTask(), field) as Id[];

  const send = async (name: string, change: Thunk<Promise<Result<unknown>>>) => {
    const { error } = await store.dispatch(change);
    if (error) void showOperateResult(false, `修改${name}失败!, 请稍后重试`);
    return !error;
  };
  const applyChange = async (field: DataField, value: unknown, change: Thunk<Promise<Result<unknown>>>) => {
    const pendingChange = { field, value };
    const discard = () => setPendingChanges(pendingChanges.filter((one) => one !== pendingChange));
    setPendingChanges([...pendingChanges, pendingChange]);
    const isDone = await send(field.name, change);
    // The event may arrive some seconds after the response.
    if (isDone) setTimeout(discard, 10 * SECOND);
    else discard();
    return isDone;
  };
  const hasMultipleValues = ({ form_type }: DataField) =>
    form_type === "Staff" || form_type === "MultiSelect";

  return {
    taskId,
    getTask,
    getError: () => undefined,
    subscribe(listener) {
      listeners.add(listener);
      const stop = store.subscribe(() => {
        dropStoredChanges();
        listener();
      });
      return () => {
        listeners.delete(listener);
        stop();
      };
    },
    change: (field, value) =>
      applyChange(
        field,
        value,
        hasMultipleValues(field)
          ? changes.modifyTaskMultipleValues(taskId, { [field.id]: value })
          : // Undefined values would not be sent.
            changes.modifyTask(taskId, { [field.id]: value ?? null }),
      ),
    addPeople: (field, userIds) =>
      void applyChange(
        field,
        [...new Set([...getPeople(field), ...userIds])],
        changes.increaseTaskMultipleValues(taskId, { [field.id]: userIds }),
      ),
    removePeople: (field, userIds) =>
      void applyChange(
        field,
        getPeople(field).filter((id) => !userIds.includes(id)),
        changes.decreaseTaskMultipleValues(taskId, { [field.id]: userIds }),
      ),
    changeGoalUnit: (goal_unit) => void send("单位", changes.modifyTask(taskId, { goal_unit })),
  };
}
