import { useDeferredValue, useMemo, useState } from "react";
import { ScrollView, StyleSheet, View } from "react-native";

import { loadStatisticTaskDepartmentsMembers } from "@/actions/work/taskStatistics";
import { ElementColors } from "@/constants/theme";
import { useFullWindowWidth } from "@/navigation/column";
import type { ScreenProps } from "@/navigation/nav";
import type { Id } from "@/records/common";
import type { Task } from "@/records/tasks";
import { makeGetChannelRelationIds } from "@/store/channels/selectors";
import { getCollaborationDataMetas } from "@/store/data_metas/selectors";
import { useDispatch, useSelector } from "@/store/hooks";
import { getTaskById, makeGetTasksByIds } from "@/store/tasks/selectors";
import { Loaded } from "@/ui/kit/pages/Loaded";
import { Page } from "@/ui/kit/pages/Page";
import { useTaskTree } from "@/ui/tasks/useTaskTree";

import { CompletionTrendSection } from "./CompletionTrendSection";
import {
  DepartmentMembersSection,
  DepartmentWorkHoursSection,
  MemberWorkHoursSection,
  WorkHoursSection,
} from "./HoursSections";
import { StatusTrendSection } from "./StatusTrendSection";
import { getAnalysisBaseInfo } from "./taskStatistics";
import { useFetchedValue } from "./useFetchedValue";

/** Shows statistics about the progress and the working hours of a task and all its subtasks. */
export default function TaskStatistic({ taskId }: ScreenProps<{ taskId: Id }>) {
  const dispatch = useDispatch();
  const name = useSelector((state) => getTaskById(state, taskId)?.name);
  useFullWindowWidth();

  const { isReady, ...tree } = useTaskTree(taskId);
  const tasks = useTreeTasks(taskId);
  const members = useFetchedValue(() => dispatch(loadStatisticTaskDepartmentsMembers(taskId)));
  return (
    <Page title={name}>
      <ScrollView style={styles.page} contentContainerStyle={styles.sections}>
        <View style={styles.trends}>
          <Loaded value={isReady ? tasks : null} {...tree}>
            {(tasks) => <Trends tasks={tasks} />}
          </Loaded>
        </View>
        <WorkHoursSection taskId={taskId} />
        <DepartmentMembersSection members={members} />
        <DepartmentWorkHoursSection taskId={taskId} />
        <MemberWorkHoursSection taskId={taskId} members={members.value} />
      </ScrollView>
    </Page>
  );
}

function Trends({ tasks }: { tasks: readonly Task[] }) {
  const dataMetas = useSelector(getCollaborationDataMetas) ?? undefined;
  // The tasks are counted after the first render, so that the page appears sooner.
  const deferredTasks = useDeferredValue(tasks, undefined);
  const { timeLocation, typeOptions } = useMemo(
    () => getAnalysisBaseInfo(deferredTasks, dataMetas),
    [deferredTasks, dataMetas],
  );
  // If no task has a date, the trends end today. The statuses don't depend on the period.
  const [openedAt] = useState(Date.now);
  const anchor = timeLocation || openedAt;
  return (
    <>
      <CompletionTrendSection timeLocation={anchor} tasks={deferredTasks} />
      <StatusTrendSection timeLocation={anchor} tasks={deferredTasks} typeOptions={typeOptions} />
    </>
  );
}

function useTreeTasks(taskId: Id) {
  const [selectors] = useState(() => ({ ids: makeGetChannelRelationIds(), tasks: makeGetTasksByIds() }));
  return useSelector((state) => selectors.tasks(state, selectors.ids(state, taskId)));
}

const styles = StyleSheet.create({
  page: { flex: 1, backgroundColor: ElementColors.taskPanel },
  sections: { padding: 16, gap: 12 },
  trends: { minHeight: 150, gap: 12 },
});
