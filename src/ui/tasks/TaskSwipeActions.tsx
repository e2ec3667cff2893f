import { useCallback, useContext, useState, type ReactNode } from "react";

import { getObjectiveCalcReferencedStatus } from "@/actions/work/objectives";
import { deleteTask, finishTask } from "@/actions/work/taskChanges";
import { unwatchTask, watchTask } from "@/actions/work/taskWatches";
import type { Result } from "@/common/result";
import { Colors, ElementColors } from "@/constants/theme";
import { alert } from "@/navigation/alert";
import { goToAssignScreen, goToScreenTaskDetail, showOperateResult } from "@/navigation/helpers";
import { makeSameScreenCheck } from "@/navigation/nav";
import { RuntimeState } from "@/navigation/runtimeState";
import { ScreenId } from "@/navigation/useLeaveQuestion";
import type { Id } from "@/records/common";
import type { Task } from "@/records/tasks";
import { useDispatch, useSelector } from "@/store/hooks";
import { getTaskOperationPermission } from "@/store/tasks/members";
import { getTaskById, makeIsTaskWatched } from "@/store/tasks/selectors";
import { useGuardedPress } from "@/ui/kit/buttons/useGuardedPress";
import { alertError } from "@/ui/kit/dialogs/alerts";
import { SwipeableRow } from "@/ui/kit/rows/SwipeableRow";

import { createTaskByForm } from "./createTaskByForm";

export interface TaskSwipeProps {
  /** Whether this row was touched last. Only that row may stay swiped open. */
  swipeActive?: boolean;
  /** Whether to show the button for watching and unwatching the task. */
  watchedDrawable?: boolean;
  /** Whether to open the task's tree after a subtask is created. Set to false where the tree is already shown. */
  popScreenOnSubTaskCreated?: boolean;
}

interface Props extends TaskSwipeProps {
  taskId: Id;
  /** Called when the user starts to swipe. Pass the same function on every render. */
  onSwipe?: () => void;
  children: ReactNode;
}

function alertFailure({ error }: Result<unknown>) {
  if (!error || error.isOutdated) return;
  if (error.server_error_id) alertError(error.server_error_id);
  else void showOperateResult(false, "请稍后重试");
}

/** Makes the row of a task swipeable to both sides, to show buttons for actions on the task. */
export function TaskSwipeActions({
  taskId,
  children,
  onSwipe,
  swipeActive = true,
  watchedDrawable = true,
  popScreenOnSubTaskCreated = true,
}: Props) {
  const dispatch = useDispatch();
  const screenId = useContext(ScreenId);
  const task = useSelector((state) => getTaskById(state, taskId));
  const permission = useSelector((state) => getTaskOperationPermission(state, taskId));
  const [isTaskWatched] = useState(makeIsTaskWatched);
  const isWatched = useSelector((state) => isTaskWatched(state, "My", taskId));

  const finish = useGuardedPress(() =>
    alert("确定结束此任务吗?", "", [
      { text: "取消", style: "cancel" },
      {
        text: "确定",
        onPress: async () => alertFailure(await dispatch(finishTask(taskId))),
      },
    ]),
  );
  const remove = useGuardedPress(async ({ name, leaf }: Task) => {
    const isSameScreen = makeSameScreenCheck();
    const { data: isReferenced, error } = await dispatch(getObjectiveCalcReferencedStatus(taskId));
    if (!isSameScreen()) return;
    if (error) return showOperateResult(false, "任务删除失败");
    const warnings = [
      !leaf && "·该任务下所有的子任务也将被删除",
      isReferenced && "·该任务已被目标引用作为其当前值的计算公式，删除可能会导致公式计算错误",
    ].filter(Boolean);
    alert(`确定删除任务“${name}”吗？`, warnings.map((line) => `${line}\r\n`).join(""), [
      { text: "取消", style: "cancel" },
      {
        text: "确定",
        style: "destructive",
        onPress: async () => {
          const { error: refusal } = await dispatch(deleteTask(taskId));
          // Despite an error, the task may be deleted: by a colleague, or because only the response was lost.
          const isDeleted = !refusal || dispatch((_, getState) => !getTaskById(getState(), taskId));
          void showOperateResult(isDeleted, isDeleted ? "删除成功" : "请稍后重试");
        },
      },
    ]);
  });
  const createChild = useGuardedPress(async () => {
    const child = await dispatch(createTaskByForm({ parentId: taskId }));
    // The user may have opened another screen in the meantime.
    if (child && popScreenOnSubTaskCreated && RuntimeState.isShown(screenId))
      goToAssignScreen("TaskTreeDetail", { taskId });
  });
  const showDetails = useGuardedPress(() => goToScreenTaskDetail({ channelId: taskId }));
  const watch = useCallback(async () => {
    alertFailure(await dispatch(isWatched ? unwatchTask(taskId) : watchTask(taskId)));
  }, [dispatch, isWatched, taskId]);

  const canFinish = task && permission.fieldsWritable.name && task.status !== "Finished";
  return (
    <SwipeableRow
      recordId={taskId}
      active={swipeActive}
      onSwipeableWillOpen={onSwipe}
      leftButtons={[
        ...(canFinish ? [{ text: "完成", color: ElementColors.finishTask, pressAction: finish }] : []),
        ...(task && permission.deletable
          ? [{ text: "删除", color: ElementColors.removeTask, pressAction: () => remove(task) }]
          : []),
      ]}
      rightButtons={[
        { text: "创建子任务", color: Colors.primary, pressAction: createChild },
        { text: "详情", color: ElementColors.taskDetails, pressAction: showDetails },
        ...(watchedDrawable
          ? [{ text: isWatched ? "取消关注" : "关注", color: ElementColors.watchTask, pressAction: watch }]
          : []),
      ]}
    >
      {children}
    </SwipeableRow>
  );
}
