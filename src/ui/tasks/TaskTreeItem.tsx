import { memo, useCallback, useMemo } from "react";
import { Pressable, StyleSheet, View, type StyleProp, type ViewStyle } from "react-native";

import { formatTime } from "@/common/dates";
import { Colors, ElementColors } from "@/constants/theme";
import { getSingleNames } from "@/domain/staffNames";
import { goToAssignScreen, goToScreenChannel } from "@/navigation/helpers";
import { Text } from "@/platform/text";
import type { Id } from "@/records/common";
import type { Task } from "@/records/tasks";
import { getCollaborationDataMetaByKey } from "@/store/data_metas/selectors";
import { useSelector } from "@/store/hooks";
import { getCurrentEnterpriseAllStaffs } from "@/store/staffs/selectors";
import { getTaskStatusOption, TaskStatusColors } from "@/store/tasks/rules";
import { getTaskById } from "@/store/tasks/selectors";
import { useGuardedPress } from "@/ui/kit/buttons/useGuardedPress";
import { IconFont } from "@/ui/kit/icons/IconFont";
import { RowPressable } from "@/ui/kit/rows/SwipeableRow";

import { TaskSwipeActions, type TaskSwipeProps } from "./TaskSwipeActions";

export interface TaskTreeItemProps extends TaskSwipeProps {
  id: Id;
  /** The depth of the row in a tree. */
  indents?: number;
  extraStyle?: StyleProp<ViewStyle>;
  /** Whether the subtask icon opens the task's tree. Otherwise, it is gray. */
  childNodePressable?: boolean;
  /** Whether to leave out the subtask icon and its space. */
  childNodeDisabled?: boolean;
  /** Called when the row is pressed. When omitted, the task's channel opens. */
  onPressItem?: (task: Task) => void;
  /** Shown while the task is not in the store. */
  defaultTask?: Task;
  /** Called with the id of the touched row. Pass the same function on every render. */
  updatePressActive?: (taskId: Id) => void;
}

/** A task in a list or tree. */
export const TaskTreeItem = memo(function TaskTreeItem({
  id,
  indents = 0,
  extraStyle,
  childNodePressable = true,
  childNodeDisabled = false,
  onPressItem,
  defaultTask,
  updatePressActive,
  swipeActive = false,
  ...swipe
}: TaskTreeItemProps) {
  const task = useSelector((state) => getTaskById(state, id)) ?? defaultTask;
  const activate = useCallback(() => updatePressActive?.(id), [updatePressActive, id]);
  const press = useGuardedPress(() =>
    task && onPressItem ? onPressItem(task) : goToScreenChannel({ channelId: id }),
  );
  const openTree = useGuardedPress(() => goToAssignScreen("TaskTreeDetail", { taskId: id }));
  if (!task) return null;

  return (
    <TaskSwipeActions taskId={id} swipeActive={swipeActive} onSwipe={activate} {...swipe}>
      <View style={[styles.card, { marginLeft: 16 * indents }, extraStyle]}>
        <RowPressable
          accessibilityRole="button"
          onPressIn={activate}
          onPress={press}
          style={({ pressed }) => [
            styles.content,
            !childNodeDisabled && styles.besideChildren,
            pressed && styles.pressed,
          ]}
        >
          <Text numberOfLines={1} style={styles.name}>
            {task.name}
          </Text>
          <Details task={task} />
        </RowPressable>
        {!childNodeDisabled && !task.leaf && (
          <Pressable
            accessibilityRole="button"
            accessibilityLabel="子任务"
            disabled={!childNodePressable}
            onPressIn={activate}
            onPress={openTree}
            style={styles.children}
          >
            <IconFont
              name="subtask"
              size={18}
              color={childNodePressable ? Colors.primary : Colors.inactive}
            />
          </Pressable>
        )}
      </View>
    </TaskSwipeActions>
  );
});

/** Shows the status of a task, its end date and the people responsible for it. */
function Details({ task }: { task: Task }) {
  const dataMeta = useSelector((state) => getCollaborationDataMetaByKey(state, task.type));
  const admins = useSelector((state) => {
    const staffs = getCurrentEnterpriseAllStaffs(state);
    return getSingleNames(task.admin_ids?.map((userId) => staffs[userId]) ?? [], "、");
  });
  const { status, status_ex, end_at } = task;
  const option = useMemo(
    () => getTaskStatusOption(status, status_ex, dataMeta),
    [status, status_ex, dataMeta],
  );
  return (
    <View style={styles.details}>
      <View style={[styles.status, { backgroundColor: option?.color || TaskStatusColors.Init }]} />
      <Text numberOfLines={1} style={styles.detail}>
        {option?.label ?? status_ex}
      </Text>
      {!!end_at && <Text style={styles.detail}>{formatTime(end_at, "YYYY/MM/DD")}</Text>}
      <Text numberOfLines={1} style={[styles.detail, styles.admins]}>
        {admins}
      </Text>
    </View>
  );
}

const styles = StyleSheet.create({
  card: { borderRadius: 8, backgroundColor: Colors.surface },
  content: { minHeight: 64, paddingVertical: 10, paddingHorizontal: 12, justifyContent: "center", gap: 6 },
  besideChildren: { paddingLeft: 42 },
  pressed: { opacity: 0.7 },
  children: {
    position: "absolute",
    top: 0,
    bottom: 0,
    left: 0,
    width: 42,
    paddingLeft: 12,
    justifyContent: "center",
  },
  name: { fontSize: 15, lineHeight: 21, color: ElementColors.taskName },
  details: { flexDirection: "row", alignItems: "center", gap: 8 },
  status: { width: 10, height: 10 },
  detail: { flexShrink: 0, maxWidth: "45%", fontSize: 13, lineHeight: 18, color: ElementColors.taskNote },
  admins: { flexShrink: 1, maxWidth: "100%" },
});
