import { Pressable, StyleSheet, View } from "react-native";

import { loadCalendarTaskList } from "@/actions/work/taskListPages";
import { formatTime } from "@/common/dates";
import { getMonthStart, getTimestampOfTarget } from "@/common/time";
import { Colors, Type } from "@/constants/theme";
import { goToScreenChannel } from "@/navigation/helpers";
import type { ScreenProps } from "@/navigation/nav";
import { LegendList } from "@/platform/list";
import { Text } from "@/platform/text";
import type { Ms } from "@/records/common";
import type { Task } from "@/records/tasks";
import { getCollaborationDataMetaByKey } from "@/store/data_metas/selectors";
import { useDispatch, useSelector } from "@/store/hooks";
import { getTaskStatusColor } from "@/store/tasks/rules";
import { getCurrentUserId } from "@/store/users/selectors";
import { useGuardedPress } from "@/ui/kit/buttons/useGuardedPress";
import { BottomSheet } from "@/ui/kit/dialogs/BottomSheet";
import { Loaded } from "@/ui/kit/pages/Loaded";
import { NoDataPlaceholder } from "@/ui/kit/pages/NoDataPlaceholder";
import { createTaskByForm } from "@/ui/tasks/createTaskByForm";

import { weekdays } from "./month";
import { useTasksByDay } from "./useTasksByDay";

/** A sheet with the tasks of one day of the calendar. */
export default function CalendarDay({ componentId, day }: ScreenProps<{ day: Ms }>) {
  const dispatch = useDispatch();
  const userId = useSelector(getCurrentUserId);
  const month = getMonthStart(day);
  const tasks = useTasksByDay(month);
  const create = useGuardedPress(() => {
    const atHour = (hour: number) => getTimestampOfTarget(day, { hour });
    return dispatch(
      createTaskByForm({ defaultTask: { admin_ids: [userId], begin_at: atHour(9), end_at: atHour(18) } }),
    );
  });
  const title = `${formatTime(day, "M月D日")} 星期${weekdays[(new Date(day).getDay() + 6) % 7]}`;
  return (
    <BottomSheet componentId={componentId} label={title} style={styles.sheet}>
      {({ leave }) => (
        <>
          <View style={styles.bar}>
            <Pressable accessibilityRole="button" hitSlop={10} onPress={leave}>
              <Text style={[styles.button, styles.close]}>关闭</Text>
            </Pressable>
            <Text style={styles.title}>{title}</Text>
            <Pressable accessibilityRole="button" hitSlop={10} onPress={create}>
              <Text style={styles.button}>新建</Text>
            </Pressable>
          </View>
          <Loaded value={tasks} reloadKey={month} load={() => dispatch(loadCalendarTaskList(month))}>
            {(byDay) => (
              <LegendList
                // The grid shows the tasks in the opposite order.
                data={[...(byDay.get(day) ?? [])].reverse()}
                keyExtractor={({ id }) => id}
                renderItem={({ item }) => <DayTask task={item} />}
                estimatedItemSize={60}
                style={styles.list}
                ListEmptyComponent={NoDataPlaceholder}
              />
            )}
          </Loaded>
        </>
      )}
    </BottomSheet>
  );
}

function getHours({ begin_at, end_at }: Task) {
  const [begin, end] = [begin_at, end_at].map((time) => time && formatTime(time, "HH:mm"));
  if (begin && end) return `${begin} - ${end}`;
  return begin ? `${begin} 开始` : `${end} 截止`;
}

function DayTask({ task }: { task: Task }) {
  const dataMeta = useSelector((state) => getCollaborationDataMetaByKey(state, task.type));
  const open = useGuardedPress(() => goToScreenChannel({ channelId: task.id }));
  return (
    <Pressable
      accessibilityRole="button"
      onPress={open}
      style={({ pressed }) => [styles.row, pressed && styles.pressed]}
    >
      <View style={[styles.square, { backgroundColor: getTaskStatusColor(task, dataMeta) }]} />
      <View style={styles.texts}>
        <Text numberOfLines={1} style={Type.body}>
          {task.name}
        </Text>
        <Text style={Type.small}>{getHours(task)}</Text>
      </View>
    </Pressable>
  );
}

const styles = StyleSheet.create({
  sheet: { height: "60%" },
  bar: {
    height: 52,
    paddingHorizontal: 16,
    flexDirection: "row",
    alignItems: "center",
    justifyContent: "space-between",
  },
  title: { fontSize: 16, fontWeight: "bold", color: Colors.text },
  button: { fontSize: 17, color: Colors.primary },
  close: { color: Colors.textWeak },
  list: { flex: 1 },
  row: { minHeight: 60, paddingHorizontal: 16, flexDirection: "row", alignItems: "center", gap: 12 },
  pressed: { backgroundColor: Colors.pressed },
  square: { width: 12, height: 12 },
  texts: { flex: 1, gap: 4 },
});
