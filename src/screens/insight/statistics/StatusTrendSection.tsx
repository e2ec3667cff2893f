import { useMemo, useState } from "react";
import { StyleSheet, View } from "react-native";

import { ChartColors, Colors } from "@/constants/theme";
import type { Ms } from "@/records/common";
import type { Task } from "@/records/tasks";
import { getCollaborationDataMetas } from "@/store/data_metas/selectors";
import { useSelector } from "@/store/hooks";
import { ChartLegend } from "@/ui/charts/ChartLegend";
import { Donut, foldSlices } from "@/ui/charts/Donut";
import { FilterPopover, type FilterOption } from "@/ui/kit/dialogs/FilterPopover";
import { IconFont } from "@/ui/kit/icons/IconFont";
import { NoDataPlaceholder } from "@/ui/kit/pages/NoDataPlaceholder";

import { ChartCard } from "./ChartCard";
import { BUCKETS } from "./CompletionTrendSection";
import { statisticStatusData, type TimeUnit } from "./taskStatistics";
import { TimeUnitSwitch } from "./TimeUnitSwitch";
import { TrendLineChart } from "./TrendLineChart";

const MAX_STATUSES = 5;

const legend = [
  { color: ChartColors.created, text: "新增" },
  { color: ChartColors.finished, text: "完成" },
];

interface Props {
  timeLocation: Ms;
  tasks: readonly Task[] | undefined;
  typeOptions: FilterOption[];
}

/** Shows the tasks of one type by status, and how many of them were created and finished over time. */
export function StatusTrendSection({ timeLocation, tasks, typeOptions }: Props) {
  const dataMetas = useSelector(getCollaborationDataMetas) ?? undefined;
  const [unit, setUnit] = useState<TimeUnit>("day");
  const [chosenType, setType] = useState<string>();
  const type = chosenType ?? typeOptions[0]?.value;
  const data = useMemo(
    () =>
      tasks && type ? statisticStatusData(timeLocation, type, unit, BUCKETS, tasks, dataMetas) : undefined,
    [timeLocation, type, unit, tasks, dataMetas],
  );

  const picker = type && (
    <FilterPopover
      filterOptions={typeOptions}
      filterValue={type}
      handleFilter={setType}
      icon={<IconFont name="lower" size={12} color={Colors.textWeak} />}
      iconShowAtRight
      maxlength={6}
    />
  );
  // With only projects or no tasks at all, there is no type to count and nothing to wait for.
  const isEmpty = !!tasks && !type;
  const trends = data?.createFinishTrends;
  return (
    <ChartCard title="任务状态及新增趋势图" extraContent={picker}>
      {data && (
        <Donut
          caption="任务总量"
          total={data.statusProportions.reduce((sum, { count }) => sum + count, 0)}
          unit="个"
          slices={foldSlices(
            data.statusProportions.map(({ status, count }) => ({
              name: status,
              count,
              color: data.statusColors[status]!,
            })),
            MAX_STATUSES,
            ChartColors.otherSlices,
          )}
        />
      )}
      {isEmpty ? (
        <NoDataPlaceholder />
      ) : (
        <>
          <View style={styles.switch}>
            <TimeUnitSwitch value={unit} onValueChanged={setUnit} />
          </View>
          <ChartLegend entries={legend} />
          <TrendLineChart
            labels={trends?.map(({ name }) => name) ?? []}
            lines={
              trends && [
                { color: ChartColors.created, values: trends.map(({ createCount }) => createCount) },
                { color: ChartColors.finished, values: trends.map(({ finishCount }) => finishCount) },
              ]
            }
          />
        </>
      )}
    </ChartCard>
  );
}

const styles = StyleSheet.create({
  switch: { marginVertical: 8, flexDirection: "row", justifyContent: "flex-end" },
});
