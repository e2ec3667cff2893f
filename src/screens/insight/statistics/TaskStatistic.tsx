import { useDeferredValue, useEffect, useMemo, useState } from "react";
import { ScrollView, StyleSheet } from "react-native";

import { loadTaskTree } from "@/actions/work/tasks";
import { loadStatisticTaskDepartmentsMembers } from "@/actions/work/taskStatistics";
import { isAnswered } from "@/common/result";
import { Marks } from "@/constants/theme";
import { useWholeWindow } from "@/navigation/column";
import type { ScreenProps } from "@/navigation/nav";
import type { Id } from "@/records/common";
import { makeGetChannelRelationIds } from "@/store/channels/selectors";
import { getCollaborationDataMetas } from "@/store/data_metas/selectors";
import { useDispatch, useSelector } from "@/store/hooks";
import { getTaskById, makeGetCompletedTaskTreeById, makeGetTasksByIds } from "@/store/tasks/selectors";
import { Page } from "@/ui/kit/pages/Page";
import { useLoader } from "@/ui/kit/pages/useLoader";

import { CompletionTrendSection } from "./CompletionTrendSection";
import {
  DepartmentMembersSection,
  DepartmentWorkHoursSection,
  MemberWorkHoursSection,
  WorkHoursSection,
} from "./HoursSections";
import { StatusTrendSection } from "./StatusTrendSection";
import { getAnalysisBaseInfo } from "./taskStatistics";
import { useAnswer } from "./useAnswer";

/** Where the work and the hours of a task and of all below it went. */
export default function TaskStatistic({ taskId }: ScreenProps<{ taskId: Id }>) {
  const dispatch = useDispatch();
  const name = useSelector((state) => getTaskById(state, taskId)?.name);
  const dataMetas = useSelector(getCollaborationDataMetas) ?? undefined;
  useWholeWindow();

  const tasks = useTreeTasks(taskId);
  // They are counted after the first picture.
  const counted = useDeferredValue(tasks, undefined);
  const { timeLocation, typeOptions } = useMemo(
    () => getAnalysisBaseInfo(counted, dataMetas),
    [counted, dataMetas],
  );
  // Without any date the newest days are as good as others: the statuses don't depend on them.
  const [openedAt] = useState(Date.now);
  const anchor = timeLocation || openedAt;

  const members = useAnswer(() => dispatch(loadStatisticTaskDepartmentsMembers(taskId)));
  return (
    <Page title={name}>
      <ScrollView style={styles.page} contentContainerStyle={styles.sections}>
        <CompletionTrendSection timeLocation={anchor} tasks={counted} />
        <StatusTrendSection timeLocation={anchor} tasks={counted} typeOptions={typeOptions} />
        <WorkHoursSection taskId={taskId} />
        <DepartmentMembersSection members={members} />
        <DepartmentWorkHoursSection taskId={taskId} />
        <MemberWorkHoursSection taskId={taskId} members={members.value} />
      </ScrollView>
    </Page>
  );
}

/** What the store has of the tree, which is loaded where a part of it is missing. */
function useTreeTasks(taskId: Id) {
  const dispatch = useDispatch();
  const [select] = useState(() => ({
    tree: makeGetCompletedTaskTreeById(),
    ids: makeGetChannelRelationIds(),
    tasks: makeGetTasksByIds(),
  }));
  const loader = useLoader(async () => isAnswered(await dispatch(loadTaskTree(taskId))));
  useEffect(() => {
    if (!dispatch((_, getState) => select.tree(getState(), taskId))) loader.start();
  }, [dispatch, select, taskId, loader]);
  return useSelector((state) => select.tasks(state, select.ids(state, taskId)));
}

const styles = StyleSheet.create({
  page: { flex: 1, backgroundColor: Marks.taskPanel },
  sections: { padding: 16, gap: 12 },
});
