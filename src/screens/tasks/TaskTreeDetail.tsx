import { useState } from "react";
import { StyleSheet, View } from "react-native";

import { loadTaskTree } from "@/actions/work/tasks";
import { Colors } from "@/constants/theme";
import { goToAssignScreen } from "@/navigation/helpers";
import type { ScreenProps } from "@/navigation/nav";
import type { Id } from "@/records/common";
import type { FilterCondition } from "@/records/filters";
import { getChannelRelationsByParentId } from "@/store/channels/selectors";
import { useDispatch, useSelector } from "@/store/hooks";
import { getTaskById, makeGetCompletedTaskTreeById } from "@/store/tasks/selectors";
import { SvgIconButton } from "@/ui/kit/buttons/SvgIconButton";
import { SvgXmls } from "@/ui/kit/icons/svgXmls";
import { Loaded } from "@/ui/kit/pages/Loaded";
import { Page } from "@/ui/kit/pages/Page";
import { TaskFilterChooser } from "@/ui/tasks/TaskFilterChooser";
import { TaskFloat } from "@/ui/tasks/TaskFloat";
import { useLeaveWhenDeleted } from "@/ui/tasks/useLeaveWhenDeleted";

import { TaskSubtreeList } from "./TaskSubtreeList";

/** A task with its subtasks. */
export default function TaskTreeDetail({ taskId, componentId }: ScreenProps<{ taskId: Id }>) {
  const dispatch = useDispatch();
  const task = useSelector((state) => getTaskById(state, taskId));
  const areChildrenKnown = useSelector((state) => !!getChannelRelationsByParentId(state, taskId));
  const [getTree] = useState(makeGetCompletedTaskTreeById);
  const [conditions, setConditions] = useState<FilterCondition>();
  useLeaveWhenDeleted(componentId, task);

  const buttons = task && (
    <>
      <SvgIconButton
        accessibilityLabel="甘特图"
        xml={SvgXmls.Gantt}
        size={24}
        diameter={40}
        onPress={() => goToAssignScreen("TaskGantts", { taskId })}
      />
      <SvgIconButton
        accessibilityLabel="统计"
        xml={SvgXmls.Statistic}
        size={24}
        diameter={40}
        onPress={() => goToAssignScreen("TaskStatistic", { taskId })}
      />
    </>
  );
  return (
    <Page title={task?.name} right={buttons}>
      <TaskFilterChooser onFilterSelected={setConditions} />
      <Loaded
        value={task && areChildrenKnown ? task : null}
        load={async () =>
          dispatch((_, getState) => getTree(getState(), taskId))
            ? { data: true }
            : dispatch(loadTaskTree(taskId))
        }
        emptyText="任务"
      >
        {() => (
          <View style={styles.area}>
            <TaskSubtreeList taskId={taskId} conditions={conditions} />
            <TaskFloat parentId={taskId} bottom={75} />
          </View>
        )}
      </Loaded>
    </Page>
  );
}

const styles = StyleSheet.create({ area: { flex: 1, paddingLeft: 8, backgroundColor: Colors.surface } });
