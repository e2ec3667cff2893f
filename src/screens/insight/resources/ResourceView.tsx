import { useEffect, useMemo, useState } from "react";
import { ScrollView, StyleSheet, View } from "react-native";

import { loadWorkHoursByUserIds } from "@/actions/messaging/channels";
import { loadStaffViewsIfNeed } from "@/actions/organisation/staffs";
import { latestOnly } from "@/actions/request";
import { loadWorkHoursUnset } from "@/actions/work/teamTasks";
import { getDayStart } from "@/common/time";
import { ChartColors, Colors } from "@/constants/theme";
import { getSingleName } from "@/domain/staffNames";
import { showModalOverCurrentContext, showOperateResult } from "@/navigation/helpers";
import { makeSameScreenCheck } from "@/navigation/nav";
import type { Id, Ms } from "@/records/common";
import { useDispatch, useSelector } from "@/store/hooks";
import { makeGetStaffs } from "@/store/staffs/selectors";
import { makeSharedScroll } from "@/ui/charts/sharedScroll";
import { useGuardedPress } from "@/ui/kit/buttons/useGuardedPress";
import { LoadFailed } from "@/ui/kit/pages/LoadFailed";
import { CenteredLoading } from "@/ui/kit/pages/Loading";
import { NoDataPlaceholder } from "@/ui/kit/pages/NoDataPlaceholder";
import { useLatestAnswer } from "@/ui/kit/pages/useLatestAnswer";

import { HeatmapGrid, type HeatmapCell, type HeatmapRow } from "./HeatmapGrid";
import { makeResourceData } from "./resourceData";
import { ResourceLineChart } from "./ResourceLineChart";
import { ResourceTooltip, type UnsetTask } from "./ResourceTooltip";
import type { FilterField, TeamFilter } from "../team/teamFilter";
import { TeamView } from "../team/TeamView";

const fields: FilterField[] = ["members", "months"];

/** Shows how many hours the members of a team have booked and free on each day. */
export default function ResourceView() {
  return (
    <TeamView fields={fields}>
      {(filter, loads) => <ResourceViewContent {...filter} loads={loads} />}
    </TeamView>
  );
}

function ResourceViewContent({ members, months, loads }: TeamFilter & { loads: number }) {
  const dispatch = useDispatch();
  const memberIds = members?.ids;
  const query = useMemo(() => (memberIds?.length ? { memberIds, months } : null), [memberIds, months]);
  const { value, hasFailed, retry, refresh } = useLatestAnswer(query, async (params) => {
    const { memberIds, months } = params;
    const names = dispatch(loadStaffViewsIfNeed(memberIds));
    const result = await dispatch(loadWorkHoursByUserIds(memberIds, months.from, months.to));
    // The days are shown even if the names fail to load.
    await names;
    return result.data ? { data: { ...params, rows: result.data } } : result;
  });
  // A failed refresh is not reported: the user has requested nothing, and the previous data stays.
  useEffect(() => {
    if (hasFailed) void showOperateResult(false, "获取工时失败");
  }, [hasFailed]);
  useEffect(() => void refresh(), [refresh, loads]);
  // The previous data stays on screen until newer data has loaded.
  const [shown, setShown] = useState(value);
  if (value && value !== shown) setShown(value);

  const [getStaffs] = useState(makeGetStaffs);
  const staffs = useSelector((state) => getStaffs(state, shown?.memberIds));
  const data = useMemo(
    () =>
      shown &&
      makeResourceData(shown.memberIds, shown.months, shown.rows, (id) => getSingleName(staffs[id]) ?? ""),
    [shown, staffs],
  );

  const [getScrollProps] = useState(makeSharedScroll);
  const showTooltip = useTooltip(shown);
  const [isSideBySide, setSideBySide] = useState(false);

  if (!query) return <NoDataPlaceholder value="资源" />;
  if (!data) return hasFailed ? <LoadFailed onRetry={retry} /> : <CenteredLoading />;
  const { heatmap, ...lines } = data;
  return (
    <View
      style={[styles.card, isSideBySide && styles.beside]}
      onLayout={({ nativeEvent }) => setSideBySide(nativeEvent.layout.height < MIN_STACKED_HEIGHT)}
    >
      <ScrollView style={isSideBySide ? styles.half : styles.whole} bounces={false}>
        <ResourceLineChart {...lines} scrollProps={getScrollProps("chart")} />
      </ScrollView>
      <HeatmapGrid
        data={heatmap}
        getColors={getColors}
        onPress={showTooltip}
        scrollProps={getScrollProps("cells")}
      />
    </View>
  );
}

function getColors({ top }: HeatmapCell): [booked: string, free: string] {
  const booked = top <= 8 ? Colors.primary : top <= 12 ? ChartColors.overbooked : ChartColors.farOverbooked;
  return [booked, ChartColors.free];
}

/** Returns a press handler that shows the tasks of a cell, after loading those without an estimate. */
function useTooltip(shown: unknown) {
  const dispatch = useDispatch();
  const [latest] = useState(latestOnly);
  const [cache] = useState(() => new Map<string, UnsetTask[]>());
  useEffect(() => latest.cancel, [latest]);
  // Tasks can get an estimate while the user is away.
  useEffect(() => cache.clear(), [cache, shown]);

  const loadUnset = async (userId: Id, day: Ms): Promise<UnsetTask[]> => {
    const key = `${userId}/${day}`;
    const cached = cache.get(key);
    if (cached) return cached;
    const span = { end_at_from: day, end_at_to: getDayStart(day, 1) };
    const { data, error } = await dispatch(loadWorkHoursUnset({ user_id: userId, ...span }));
    if (data) cache.set(key, data);
    else if (!error?.isOutdated) void showOperateResult(false, "获取未评估任务失败");
    return data ?? [];
  };
  return useGuardedPress(
    async (row: HeatmapRow, cell: HeatmapCell, position: { pageX: number; pageY: number }) => {
      const isHere = makeSameScreenCheck();
      const unsetTasks = await latest(loadUnset(row.id, cell.id));
      if (!unsetTasks || !isHere()) return;
      const Component = <ResourceTooltip cell={cell} unsetTasks={unsetTasks} position={position} />;
      showModalOverCurrentContext("TooltipModal", { Component });
    },
    300,
  );
}

/** Below this height, as on a phone in landscape, the chart and the grid are shown side by side. */
const MIN_STACKED_HEIGHT = 360;

const styles = StyleSheet.create({
  card: {
    flex: 1,
    marginHorizontal: 16,
    marginVertical: 12,
    borderRadius: 8,
    overflow: "hidden",
    backgroundColor: Colors.surface,
  },
  beside: { flexDirection: "row" },
  half: { flex: 1 },
  whole: { flexGrow: 0, flexShrink: 0 },
});
