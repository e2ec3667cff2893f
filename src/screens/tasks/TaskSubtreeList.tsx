import { useCallback, useState } from "react";
import { StyleSheet } from "react-native";
import { createSelector } from "reselect";

import { LegendList } from "@/platform/list";
import type { Id } from "@/records/common";
import type { FilterCondition } from "@/records/filters";
import { getChannelRelationsByParentId } from "@/store/channels/selectors";
import { getCollaborationDataMetas } from "@/store/data_metas/selectors";
import { useSelector } from "@/store/hooks";
import { stableListOptions } from "@/store/stableListOptions";
import { getTaskTree } from "@/store/tasks/lists/taskTree";
import { getCustomFieldTypes } from "@/store/tasks/lists/taskTreeFilter";
import { getAllTasks } from "@/store/tasks/selectors";
import type { RootState } from "@/store/types";
import { TaskDetailsLoader } from "@/ui/tasks/TaskDetailsLoader";
import { TaskTreeItem } from "@/ui/tasks/TaskTreeItem";

interface Props {
  taskId: Id;
  conditions: FilterCondition | undefined;
}

/** Shows a task and, below it, its direct children that match the filter. */
export function TaskSubtreeList({ taskId, conditions }: Props) {
  const [getIds] = useState(makeGetSubtreeIds);
  const ids = useSelector((state) => getIds(state, taskId, conditions));
  const [activeId, setActiveId] = useState<Id>("");
  const renderItem = useCallback(
    ({ item }: { item: Id }) => (
      <TaskTreeItem
        id={item}
        indents={item === taskId ? 0 : 1}
        childNodePressable={item !== taskId}
        popScreenOnSubTaskCreated={item !== taskId}
        swipeActive={item === activeId}
        updatePressActive={setActiveId}
      />
    ),
    [taskId, activeId],
  );
  return (
    <>
      <TaskDetailsLoader taskIds={ids} />
      <LegendList
        data={ids}
        extraData={activeId}
        keyExtractor={getKey}
        renderItem={renderItem}
        recycleItems
        estimatedItemSize={64}
        style={styles.list}
        contentContainerStyle={styles.rows}
      />
    </>
  );
}

const getKey = (id: Id) => id;

const makeGetSubtreeIds = () =>
  createSelector(
    getAllTasks,
    getChannelRelationsByParentId,
    getCollaborationDataMetas,
    (_: RootState, taskId: Id) => taskId,
    (_state: RootState, _taskId: Id, conditions: FilterCondition | undefined) => conditions,
    (tasks, childIds, dataMetas, taskId, conditions) => {
      const { items, itemKeys } = getTaskTree({
        taskIds: [taskId],
        tasks,
        relations: { [taskId]: childIds },
        filterParams: conditions && [conditions],
        fieldTypeMap: getCustomFieldTypes(dataMetas),
        expandAll: true,
      });
      return itemKeys.flatMap((key) => items[key]?.taskId ?? []);
    },
    stableListOptions,
  );

const styles = StyleSheet.create({
  list: { flex: 1 },
  // The round button must not cover the last row.
  rows: { paddingBottom: 140 },
});
