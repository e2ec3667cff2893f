import { memo } from "react";
import { Pressable, StyleSheet, View } from "react-native";

import { formatTime } from "@/common/dates";
import { Colors, ElementColors } from "@/constants/theme";
import { goToAssignScreen, goToScreenChannel } from "@/navigation/helpers";
import { Text } from "@/platform/text";
import type { Id } from "@/records/common";
import { getCollaborationDataMetaByKey } from "@/store/data_metas/selectors";
import { useSelector } from "@/store/hooks";
import { getStaffById } from "@/store/staffs/selectors";
import { getTaskStatusColor } from "@/store/tasks/rules";
import { getTaskById } from "@/store/tasks/selectors";
import { useGuardedPress } from "@/ui/kit/buttons/useGuardedPress";
import { IconFont } from "@/ui/kit/icons/IconFont";

/** Shows a task of the team with its status, dates and admins. */
export const TeamTaskRow = memo(function TeamTaskRow({ taskId }: { taskId: Id }) {
  const task = useSelector((state) => getTaskById(state, taskId));
  const color = useSelector((state) =>
    getTaskStatusColor(task, getCollaborationDataMetaByKey(state, task?.type ?? "")),
  );
  const admins = useSelector((state) =>
    (task?.admin_ids ?? []).flatMap((id) => getStaffById(state, id)?.name ?? []).join("、"),
  );
  const open = useGuardedPress(() => goToScreenChannel({ channelId: taskId }));
  const openTree = useGuardedPress(() => goToAssignScreen("TaskTreeDetail", { taskId }));
  if (!task) return null;

  const dates = [task.begin_at, task.end_at].map((time) => (time ? formatTime(time, "YYYY/MM/DD") : ""));
  return (
    <View style={styles.card}>
      {task.leaf ? (
        <View style={styles.tree} />
      ) : (
        <Pressable
          accessibilityRole="button"
          accessibilityLabel="子任务"
          style={styles.tree}
          onPress={openTree}
        >
          <IconFont name="subtask" size={18} color={Colors.primary} />
        </Pressable>
      )}
      <Pressable accessibilityRole="button" style={styles.texts} onPress={open}>
        <Text numberOfLines={1} style={styles.name}>
          {task.name}
        </Text>
        <View style={styles.line}>
          <View style={[styles.status, { backgroundColor: color }]} />
          <Text numberOfLines={1} style={[styles.note, styles.statusText]}>
            {task.status_ex}
          </Text>
          {dates.some(Boolean) && <Text style={styles.note}>{dates.join("-")}</Text>}
          <Text numberOfLines={1} style={[styles.note, styles.admins]}>
            {admins}
          </Text>
        </View>
      </Pressable>
    </View>
  );
});

const styles = StyleSheet.create({
  card: {
    minHeight: 64,
    marginBottom: 8,
    flexDirection: "row",
    borderRadius: 8,
    backgroundColor: Colors.surface,
  },
  tree: { width: 44, alignItems: "center", justifyContent: "center" },
  texts: { flex: 1, paddingVertical: 10, paddingRight: 8, justifyContent: "center", gap: 6 },
  name: { fontSize: 15, lineHeight: 21, color: ElementColors.taskName },
  line: { flexDirection: "row", alignItems: "center", gap: 4 },
  status: { width: 8, height: 8 },
  note: { fontSize: 12, lineHeight: 18, color: Colors.textWeak },
  statusText: { flexShrink: 1 },
  // Wide enough for two Chinese characters.
  admins: { flex: 1, minWidth: 24 },
});
