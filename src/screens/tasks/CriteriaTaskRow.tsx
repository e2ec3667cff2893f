import { memo, useCallback } from "react";
import { StyleSheet, View } from "react-native";

import { Colors, ElementColors } from "@/constants/theme";
import { goToScreenChannel } from "@/navigation/helpers";
import { Text } from "@/platform/text";
import { getCollaborationDataMetaByKey } from "@/store/data_metas/selectors";
import { useSelector } from "@/store/hooks";
import { getTaskStatusOption, TaskStatusColors } from "@/store/tasks/rules";
import { getAncestorNames, getTaskById } from "@/store/tasks/selectors";
import { useGuardedPress } from "@/ui/kit/buttons/useGuardedPress";
import { RowPressable } from "@/ui/kit/rows/SwipeableRow";
import { TaskSwipeActions } from "@/ui/tasks/TaskSwipeActions";

import type { TaskRowProps } from "./TaskRows";

/** A task in the list of a quick entrance, with its name and its parent tasks. */
export const CriteriaTaskRow = memo(function CriteriaTaskRow(props: TaskRowProps) {
  const { id, swipeActive, updatePressActive } = props;
  const task = useSelector((state) => getTaskById(state, id));
  const path = useSelector((state) => getAncestorNames(state, id, "/"));
  const color = useSelector((state) => {
    const dataMeta = getCollaborationDataMetaByKey(state, task?.type ?? "");
    return task && getTaskStatusOption(task.status, task.status_ex, dataMeta)?.color;
  });
  const activate = useCallback(() => updatePressActive(id), [updatePressActive, id]);
  const open = useGuardedPress(() => goToScreenChannel({ channelId: id }));
  if (!task) return null;
  return (
    <TaskSwipeActions taskId={id} swipeActive={swipeActive} onSwipe={activate}>
      <RowPressable
        accessibilityRole="button"
        onPressIn={activate}
        onPress={open}
        style={({ pressed }) => [styles.card, pressed && styles.pressed]}
      >
        <View style={[styles.status, { backgroundColor: color || TaskStatusColors.Init }]} />
        <View style={styles.texts}>
          <Text numberOfLines={1} style={styles.name}>
            {task.name}
          </Text>
          {path !== "" && (
            <Text numberOfLines={1} style={styles.path}>
              {path}
            </Text>
          )}
        </View>
      </RowPressable>
    </TaskSwipeActions>
  );
});

const styles = StyleSheet.create({
  card: {
    minHeight: 64,
    paddingVertical: 10,
    paddingHorizontal: 12,
    flexDirection: "row",
    alignItems: "center",
    gap: 12,
    borderRadius: 8,
    backgroundColor: Colors.surface,
  },
  pressed: { opacity: 0.7 },
  status: { width: 10, height: 10 },
  texts: { flex: 1, gap: 4 },
  name: { fontSize: 15, lineHeight: 21, color: ElementColors.taskName },
  path: { fontSize: 13, lineHeight: 18, color: ElementColors.taskNote },
});
