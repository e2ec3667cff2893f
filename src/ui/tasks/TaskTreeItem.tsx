import { Pressable } from "react-native";

import { Text } from "@/platform/text";
import type { Id } from "@/records/common";
import type { Task } from "@/records/tasks";
import { useSelector } from "@/store/hooks";
import { getTaskById } from "@/store/tasks/selectors";

export interface TaskTreeItemProps {
  id: Id;
  indents?: number;
  swipeActive?: boolean;
  updatePressActive?: (taskId: Id) => void;
  onPressItem?: (task: Task) => void;
  defaultTask?: Task;
}

export function TaskTreeItem({ id, defaultTask, onPressItem }: TaskTreeItemProps) {
  const task = useSelector((state) => getTaskById(state, id)) ?? defaultTask;
  if (!task) return null;
  return (
    <Pressable accessibilityRole="button" onPress={() => onPressItem?.(task)}>
      <Text>{task.name}</Text>
    </Pressable>
  );
}
