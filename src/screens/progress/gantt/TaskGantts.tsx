import { useCallback, useState } from "react";
import { StyleSheet } from "react-native";
import { createSelector } from "reselect";

import { modifyTask } from "@/actions/work/taskChanges";
import { getDayStart } from "@/common/time";
import { Colors } from "@/constants/theme";
import { isFinished } from "@/domain/channels";
import { alert } from "@/navigation/alert";
import { useFullWindowWidth } from "@/navigation/column";
import { goToScreenChannel } from "@/navigation/helpers";
import type { ScreenProps } from "@/navigation/nav";
import type { Id } from "@/records/common";
import type { FilterCondition } from "@/records/filters";
import type { Task } from "@/records/tasks";
import { getChannelRelations } from "@/store/channels/selectors";
import { getCollaborationDataMetas } from "@/store/data_metas/selectors";
import { useDispatch, useSelector } from "@/store/hooks";
import { getTaskTree } from "@/store/tasks/lists/taskTree";
import { getCustomFieldTypes } from "@/store/tasks/lists/taskTreeFilter";
import { calculateTaskPermission, getTaskStatusColor } from "@/store/tasks/rules";
import { getAllTasks, getTaskById } from "@/store/tasks/selectors";
import type { RootState } from "@/store/types";
import { getCurrentUserId } from "@/store/users/selectors";
import { useGuardedPress } from "@/ui/kit/buttons/useGuardedPress";
import { Loaded } from "@/ui/kit/pages/Loaded";
import { Page } from "@/ui/kit/pages/Page";
import { TaskFilterChooser } from "@/ui/tasks/TaskFilterChooser";
import { useLeaveWhenDeleted } from "@/ui/tasks/useLeaveWhenDeleted";
import { useTaskTree } from "@/ui/tasks/useTaskTree";

import { GanttChart } from "./GanttChart";
import { MoveResponderView, type MovedChildProps } from "./MoveResponderView";
import { makeRows } from "./rows";

/** Shows a task and all its subtasks on a calendar. */
export default function TaskGantts({ taskId, componentId }: ScreenProps<{ taskId: Id }>) {
  useFullWindowWidth();
  const task = useSelector((state) => getTaskById(state, taskId));
  useLeaveWhenDeleted(componentId, task);
  const { isReady, ...tree } = useTaskTree(taskId);
  const [conditions, setConditions] = useState<FilterCondition>();
  return (
    <Page title={task?.name} backText="返回">
      <TaskFilterChooser onFilterSelected={setConditions} />
      <Loaded value={isReady ? task : null} {...tree} emptyText="任务">
        {(root) => (
          <MoveResponderView style={styles.area}>
            <TaskGanttView task={root} conditions={conditions} />
          </MoveResponderView>
        )}
      </Loaded>
    </Page>
  );
}

interface ViewProps extends MovedChildProps {
  task: Task;
  conditions: FilterCondition | undefined;
}

function TaskGanttView({ task, conditions, scrollVertical }: ViewProps) {
  const dispatch = useDispatch();
  const [getRows] = useState(makeGetRows);
  const { rows, height } = useSelector((state) => getRows(state, task.id, conditions));
  const open = useGuardedPress((channelId: Id) => goToScreenChannel({ channelId }));
  const changeProgress = useCallback(
    async (id: Id, ratio: number, isSettled: boolean) => {
      const progress = Math.round(100 * ratio);
      const stored = dispatch((_, getState) => getTaskById(getState(), id)?.progress) ?? 0;
      if (isSettled && progress === stored) return false;
      const { error } = await dispatch(modifyTask(id, { progress }));
      if (error && !error.isOutdated) alert("修改进展失败");
      return !error;
    },
    [dispatch],
  );
  return (
    <GanttChart
      rows={rows}
      height={height}
      initialTime={getFirstDay(task)}
      scrollVertical={scrollVertical}
      onPress={open}
      onDragged={changeProgress}
    />
  );
}

/** Returns the first day shown: today if it is within the task, or else the start of its first or last seven days. */
function getFirstDay({ begin_at, end_at }: Task) {
  const now = Date.now();
  if (end_at && now > end_at) return getDayStart(end_at, -6);
  return begin_at && now < begin_at ? begin_at : now;
}

const makeGetRows = () =>
  createSelector(
    getAllTasks,
    getChannelRelations,
    getCollaborationDataMetas,
    getCurrentUserId,
    (_: RootState, taskId: Id) => taskId,
    (_state: RootState, _taskId: Id, conditions: FilterCondition | undefined) => conditions,
    (tasks, relations, dataMetas, userId, taskId, conditions) => {
      const filteredTree = getTaskTree({
        taskIds: [taskId],
        tasks,
        relations,
        filterParams: conditions && [conditions],
        fieldTypeMap: getCustomFieldTypes(dataMetas),
        expandAll: true,
      });
      const group = { id: taskId, treeIds: [taskId], channelRelations: filteredTree.retainedTaskRelations };
      return makeRows([group], filteredTree.retainedTasks, (task) => {
        const dataMeta = dataMetas?.[task.type];
        const { fieldsWritable } = calculateTaskPermission(task, dataMeta, userId);
        return {
          color: getTaskStatusColor(task, dataMeta),
          progressDraggable: !isFinished(task) && !!fieldsWritable.progress,
        };
      });
    },
  );

const styles = StyleSheet.create({
  area: { flex: 1, paddingHorizontal: 16, paddingBottom: 4, backgroundColor: Colors.surface },
});
