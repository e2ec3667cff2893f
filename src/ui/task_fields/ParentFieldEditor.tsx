import { getObjectiveCalcReferencedStatus } from "@/actions/work/objectives";
import { loadTaskPath } from "@/actions/work/tasks";
import { useStableCallback } from "@/common/useStableCallback";
import { alert } from "@/navigation/alert";
import { askFor } from "@/navigation/askFor";
import { showOperateResult } from "@/navigation/helpers";
import type { Id } from "@/records/common";
import type { Task } from "@/records/tasks";
import { getChannelDescendantByParentId } from "@/store/channels/selectors";
import { useDispatch } from "@/store/hooks";
import { isTaskMember } from "@/store/tasks/members";
import { useGuardedPress } from "@/ui/kit/buttons/useGuardedPress";
import { SlotOptionSetting } from "@/ui/kit/forms/SlotOptionSetting";

import { FieldRow } from "./FieldRow";

interface Props {
  /** The task that has these parents. Undefined while the task is being created. */
  taskId?: Id;
  /** Undefined until the parents are known. */
  parents: readonly Task[] | undefined;
  /** Whether this is one of the stacked fields of a form. If not, it is a row of a detail page. */
  vertical?: boolean;
  disabled?: boolean;
  /** Called with the chosen task. If that is already a parent, the user wants to remove it. */
  handleModifyParent: (chosen: Task) => void;
}

const includesTask = (tasks: readonly Task[], { id }: Task) => tasks.some((task) => task.id === id);

/** Shows the parents of a task, and lets the user change them. */
export function ParentFieldEditor({ taskId, parents, vertical, disabled, handleModifyParent }: Props) {
  const dispatch = useDispatch();
  /** A colleague may have moved the task while the user was choosing, perhaps even to the chosen parent. */
  const modify = useStableCallback((chosen: Task, wasParent: boolean) => {
    if (!parents) void showOperateResult(false, "请稍后重试");
    else if (includesTask(parents, chosen) === wasParent) handleModifyParent(chosen);
  });
  const choose = useGuardedPress(async () => {
    if (!parents) return;
    // Over a slow connection, the event that a colleague has moved the task can arrive late.
    if (taskId && parents.length) void dispatch(loadTaskPath(taskId));
    const state = dispatch((_, getState) => getState());
    const descendantIds = new Set(taskId && [taskId, ...getChannelDescendantByParentId(state, taskId)]);
    const answer = await askFor(
      "SelectTask",
      {
        chosen: parents,
        isExcluded: ({ id, status }: Task) => descendantIds.has(id) || status === "Finished",
      },
      // Only the members of a parent can remove a task from it.
      async ([task]) => !!task && !(includesTask(parents, task) && !isTaskMember(state, task.id)),
    );
    const chosen = answer?.[0];
    if (!chosen) return;
    const change = () => modify(chosen, includesTask(parents, chosen));
    if (!taskId || parents.length) return change();

    const { data: isReferenced, error } = await dispatch(getObjectiveCalcReferencedStatus(taskId));
    if (error) return void showOperateResult(false, "请稍后重试");
    if (!isReferenced) return change();
    alert(
      "任务已被目标引用作为当前值的计算公式，添加上级任务会导致公式无法计算或计算错误，确定添加吗？",
      "",
      [
        { text: "取消", style: "cancel" },
        { text: "确定", onPress: change },
      ],
    );
  });

  const names = parents?.map(({ name }) => name).join("、");
  const action = disabled || !parents ? undefined : choose;
  return vertical ? (
    <SlotOptionSetting
      label="上级"
      optional
      placeholder="请选择上级"
      value={{ value: names }}
      disabled={disabled}
      optionAction={action}
    />
  ) : (
    <FieldRow label="上级" itemValue={names} itemAction={action} />
  );
}
