import { useMemo, useState } from "react";

import { ChartColors } from "@/constants/theme";
import type { Ms } from "@/records/common";
import type { Task } from "@/records/tasks";
import { ChartLegend } from "@/ui/charts/ChartLegend";

import { ChartCard } from "./ChartCard";
import { statisticFinishTrends, type TimeUnit } from "./taskStatistics";
import { TimeUnitSwitch } from "./TimeUnitSwitch";
import { TrendLineChart } from "./TrendLineChart";

/** The number of days or weeks in a trend. */
export const BUCKETS = 7;

const legend = [
  { color: ChartColors.planned, text: "计划完成" },
  { color: ChartColors.finished, text: "实际完成" },
];

interface Props {
  /** The last day of the trend. */
  timeLocation: Ms;
  tasks: readonly Task[] | undefined;
}

export function CompletionTrendSection({ timeLocation, tasks }: Props) {
  const [unit, setUnit] = useState<TimeUnit>("day");
  const trends = useMemo(
    () => tasks && statisticFinishTrends(timeLocation, unit, BUCKETS, tasks),
    [timeLocation, unit, tasks],
  );
  return (
    <ChartCard title="完成趋势图" extraContent={<TimeUnitSwitch value={unit} onValueChanged={setUnit} />}>
      <ChartLegend entries={legend} />
      <TrendLineChart
        labels={trends?.map(({ name }) => name) ?? []}
        lines={
          trends && [
            { color: ChartColors.planned, values: trends.map(({ estFinishCount }) => estFinishCount) },
            { color: ChartColors.finished, values: trends.map(({ finishCount }) => finishCount) },
          ]
        }
      />
    </ChartCard>
  );
}
