import { useCallback, useState, type ComponentType } from "react";
import { StyleSheet, View } from "react-native";

import type { Id } from "@/records/common";
import { LoadFailed } from "@/ui/kit/pages/LoadFailed";
import { CenteredLoading } from "@/ui/kit/pages/Loading";
import { NoDataPlaceholder } from "@/ui/kit/pages/NoDataPlaceholder";
import type { PagesView } from "@/ui/kit/pages/PagedList";
import { SteadyList } from "@/ui/lists/SteadyList";
import { TaskDetailsLoader } from "@/ui/tasks/TaskDetailsLoader";
import { FLOAT_ROOM } from "@/ui/tasks/TaskFloat";

export interface TaskRowProps {
  id: Id;
  swipeActive: boolean;
  updatePressActive: (taskId: Id) => void;
}

interface Props {
  pages: PagesView<Id>;
  /** Reads its own task from the store, so that a change re-renders only one row. */
  Row: ComponentType<TaskRowProps>;
}

/** The rows of a task list. Only the row that was touched last may stay swiped open. */
export function TaskRows({ pages: { items, hasFailed, more, retry }, Row }: Props) {
  const [activeId, setActiveId] = useState<Id>("");
  const renderItem = useCallback(
    ({ item }: { item: Id }) => (
      <View style={styles.row}>
        <Row id={item} swipeActive={item === activeId} updatePressActive={setActiveId} />
      </View>
    ),
    [Row, activeId],
  );
  if (!items) return hasFailed ? <LoadFailed onRetry={retry} /> : <CenteredLoading />;
  if (!items.length) return <NoDataPlaceholder />;
  return (
    <>
      <TaskDetailsLoader withPaths taskIds={items} />
      <SteadyList
        data={items}
        extraData={activeId}
        keyExtractor={getKey}
        renderItem={renderItem}
        recycleItems
        estimatedItemSize={72}
        onEndReachedThreshold={0.3}
        onEndReached={more}
        keyboardDismissMode="on-drag"
        keyboardShouldPersistTaps="handled"
        style={styles.list}
        contentContainerStyle={styles.rows}
      />
    </>
  );
}

const getKey = (id: Id) => id;

const styles = StyleSheet.create({
  list: { flex: 1 },
  rows: { paddingTop: 8, paddingBottom: FLOAT_ROOM },
  row: { paddingHorizontal: 16, paddingBottom: 8 },
});
