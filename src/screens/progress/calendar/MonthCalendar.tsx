import { useState } from "react";
import { ActivityIndicator, Pressable, StyleSheet, View } from "react-native";

import { loadCalendarTaskList } from "@/actions/work/taskListPages";
import { getMonthStart } from "@/common/time";
import { Colors, Type } from "@/constants/theme";
import { showModalOverCurrentContext } from "@/navigation/helpers";
import { Text } from "@/platform/text";
import type { Ms } from "@/records/common";
import { useDispatch, useSelector } from "@/store/hooks";
import { getCalendarCriteriaListKey } from "@/store/tasks/lists/taskLists";
import { getCriteriaTaskList } from "@/store/tasks/selectors";
import { useGuardedPress } from "@/ui/kit/buttons/useGuardedPress";
import { useLoadMissing } from "@/ui/kit/pages/useLoadMissing";
import { useToday } from "@/ui/lists/useToday";

import { weekdays } from "./month";
import { MonthGrid } from "./MonthGrid";
import { MonthPager } from "./MonthPager";
import { MonthBar } from "../MonthBar";

/** A calendar of the tasks for which the user is responsible. */
export default function MonthCalendar() {
  const [month, setMonth] = useState(() => getMonthStart(Date.now()));
  const today = useToday();
  const openDay = useGuardedPress((day: Ms) => showModalOverCurrentContext("CalendarDay", { day }));
  return (
    <View style={styles.fill}>
      <View style={styles.bar}>
        <MonthBar
          time={month}
          mode="month"
          pause={0}
          onTurn={(months) => setMonth((shown) => getMonthStart(shown, months))}
          onPick={(time) => setMonth(getMonthStart(time))}
          onToday={() => setMonth(getMonthStart(today))}
        >
          <MonthLoader key={month} month={month} />
        </MonthBar>
      </View>
      <View style={styles.weekdays}>
        {weekdays.map((letter) => (
          <Text key={letter} style={styles.weekday}>
            {letter}
          </Text>
        ))}
      </View>
      <MonthPager
        month={month}
        onSwipe={setMonth}
        renderMonth={(shown, height) => (
          <MonthGrid month={shown} height={height} today={today} onPressDay={openDay} />
        )}
      />
    </View>
  );
}

/** Loads the tasks of a month. Mounted separately for each month, because each has its own request and status. */
function MonthLoader({ month }: { month: Ms }) {
  const dispatch = useDispatch();
  const isMissing = useSelector(
    (state) => !getCriteriaTaskList(state, getCalendarCriteriaListKey(month, "month"))?.ids,
  );
  const { status, retry } = useLoadMissing(isMissing, () => dispatch(loadCalendarTaskList(month)));
  if (!isMissing) return null;
  return status === "failed" ? (
    <Pressable accessibilityRole="button" accessibilityHint="加载失败" hitSlop={10} onPress={retry}>
      <Text style={styles.retry}>重试</Text>
    </Pressable>
  ) : (
    <ActivityIndicator accessibilityLabel="加载中" size="small" color={Colors.icon} />
  );
}

const styles = StyleSheet.create({
  fill: { flex: 1, backgroundColor: Colors.surface },
  bar: { paddingHorizontal: 16 },
  retry: { ...Type.note, color: Colors.primary },
  weekdays: { flexDirection: "row", borderBottomWidth: 1, borderBottomColor: Colors.line },
  weekday: { flex: 1, paddingLeft: 8, fontSize: 12, lineHeight: 24, color: Colors.textWeak },
});
