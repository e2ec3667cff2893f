import { useEffect, useMemo } from "react";
import { Pressable, ScrollView, StyleSheet, View } from "react-native";

import { loadTasksStatisticsNumsInTeam } from "@/actions/work/teamTasks";
import type { TeamTaskCounts, TeamTaskCountsReply } from "@/client/routes/work";
import { changeOpacity, getHexColor } from "@/common/colors";
import { ChartColors, Colors } from "@/constants/theme";
import { showOperateResult } from "@/navigation/helpers";
import { Text } from "@/platform/text";
import type { Id } from "@/records/common";
import { useDispatch } from "@/store/hooks";
import { LoadFailed } from "@/ui/kit/pages/LoadFailed";
import { CenteredLoading } from "@/ui/kit/pages/Loading";
import { useLatestAnswer } from "@/ui/kit/pages/useLatestAnswer";

import type { Role, TimeSpan } from "./teamFilter";

interface Tile {
  key: keyof TeamTaskCounts;
  name: string;
  color: string;
  /** Explains what is counted. The screen readers of phones read it aloud. */
  tips: string;
}

const tiles: Tile[] = [
  {
    key: "total",
    name: "总数",
    color: ChartColors.tiles.total,
    tips: "开始时间或截止时间在所选时间区间内的所有项目/任务数",
  },
  {
    key: "in_progress",
    name: "进行中数量",
    color: ChartColors.tiles.inProgress,
    tips: "所选时间周期内进行中的项目/任务数",
  },
  {
    key: "overdue",
    name: "已逾期数量",
    color: ChartColors.tiles.overdue,
    tips: "所选时间周期内逾期的项目/任务数",
  },
  {
    key: "finished",
    name: "已完成数量",
    color: ChartColors.tiles.finished,
    tips: "所选时间周期内已完成的项目/任务数",
  },
  {
    key: "new_create",
    name: "创建数量",
    color: ChartColors.tiles.created,
    tips: "所选时间周期内创建的项目/任务数",
  },
];

interface Props {
  memberIds: Id[];
  role: Role;
  timeRange: TimeSpan;
  loads: number;
  status: keyof TeamTaskCounts;
  onTabSelected: (status: keyof TeamTaskCounts) => void;
}

/** Shows the number of tasks of each kind. A tap on a number lists those tasks. */
export function TeamStatusTabs({ memberIds, role, timeRange, loads, status, onTabSelected }: Props) {
  const dispatch = useDispatch();
  const query = useMemo(
    () => ({ member_ids: memberIds, role, begin_at: timeRange.from, end_at: timeRange.to }),
    [memberIds, role, timeRange],
  );
  const { value, hasFailed, retry, refresh } = useLatestAnswer(query, (params) =>
    dispatch(loadTasksStatisticsNumsInTeam(params)),
  );
  useEffect(() => void refresh(), [refresh, loads]);
  const errorMessage = value && isErrorReply(value) ? value.message : undefined;
  useEffect(() => {
    if (errorMessage === "invalid_member_id") void showOperateResult(false, "当前人员不存在");
  }, [errorMessage, query]);

  if (!value || isErrorReply(value)) {
    if (value) return <Text style={[styles.waiting, styles.none]}>暂无数据</Text>;
    return (
      <View style={styles.waiting}>{hasFailed ? <LoadFailed onRetry={retry} /> : <CenteredLoading />}</View>
    );
  }
  return (
    <ScrollView
      horizontal
      accessibilityRole="tablist"
      showsHorizontalScrollIndicator={false}
      style={styles.tiles}
      contentContainerStyle={styles.row}
    >
      {tiles.map(({ key, name, color, tips }) => {
        const isActive = key === status;
        const background = getHexColor(changeOpacity(color, 0.3));
        return (
          <Pressable
            key={key}
            accessibilityRole="tab"
            accessibilityHint={tips}
            aria-selected={isActive}
            style={[styles.tile, { backgroundColor: background, borderColor: isActive ? color : background }]}
            onPress={() => onTabSelected(key)}
          >
            <Text style={styles.name}>{name}</Text>
            <Text style={styles.count}>{value[key] ?? 0}</Text>
            {isActive && (
              <>
                <View style={[styles.arrow, { borderTopColor: color }]} />
                <View style={[styles.arrow, styles.inner, { borderTopColor: background }]} />
              </>
            )}
          </Pressable>
        );
      })}
    </ScrollView>
  );
}

type ErrorReply = Extract<TeamTaskCountsReply, { error: true }>;
const isErrorReply = (reply: TeamTaskCountsReply): reply is ErrorReply => "error" in reply && reply.error;

const ARROW = 7;

const styles = StyleSheet.create({
  waiting: { height: 88 },
  none: { textAlign: "center", lineHeight: 88, fontSize: 14, color: Colors.textWeak },
  tiles: { flexGrow: 0, flexShrink: 0 },
  row: { paddingHorizontal: 16, paddingTop: 12, paddingBottom: ARROW + 1, gap: 8 },
  tile: {
    minWidth: 96,
    height: 68,
    paddingHorizontal: 12,
    justifyContent: "center",
    gap: 4,
    borderWidth: 1,
    borderRadius: 8,
  },
  name: { fontSize: 13, color: Colors.textWeak },
  count: { fontSize: 20, fontWeight: "bold", color: Colors.text },
  arrow: {
    position: "absolute",
    bottom: -ARROW - 1,
    left: "50%",
    borderLeftWidth: ARROW,
    borderRightWidth: ARROW,
    borderTopWidth: ARROW,
    borderLeftColor: "transparent",
    borderRightColor: "transparent",
  },
  // Covers the arrow below it except for the outline.
  inner: { bottom: -ARROW + 0.5 },
});
