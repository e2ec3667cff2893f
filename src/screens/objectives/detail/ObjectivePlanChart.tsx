import { useMemo, useState } from "react";
import { StyleSheet, View } from "react-native";

import { formatTime } from "@/common/dates";
import { Colors, ElementColors, Type } from "@/constants/theme";
import { normalizeNumber } from "@/domain/objectivePlans";
import { moveIntoFirstMonth } from "@/domain/objectiveTrees";
import { Text } from "@/platform/text";
import type { ObjectivePlan } from "@/records/objectives";
import { getChartDomainYAndTickValuesByMaxY } from "@/ui/charts/chartTickHelpers";
import { LineChart } from "@/ui/charts/LineChart";
import type { Plot } from "@/ui/charts/plot";

type Amount = "plan_amount" | "children_plan_amount" | "finished_amount";

const increases: [string, Amount][] = [
  ["计划新增目标值", "plan_amount"],
  ["下级计划新增目标值", "children_plan_amount"],
  ["实际新增当前值", "finished_amount"],
];

/** Draws the planned and the reached totals at the end of each month. Touching a month shows by how much they grew. */
export function ObjectivePlanChart({ plans }: { plans: ObjectivePlan[] }) {
  const months = useMemo(
    () =>
      plans
        .filter(({ type }) => type.toLowerCase() === "month")
        .sort((one, other) => one.begin_at - other.begin_at),
    [plans],
  );
  const [index, setIndex] = useState(-1);
  const month = months[index];
  const getAmounts = (name: Amount) => months.map((plan) => plan[name]);
  const [planned, finished] = [getAmounts("plan_amount"), getAmounts("finished_amount")];
  const largest = Math.max(0, ...planned, ...finished);
  return (
    <View style={styles.chart}>
      <LineChart
        height={170}
        labels={months.map(({ begin_at }) => formatTime(moveIntoFirstMonth(begin_at), "M月"))}
        lines={[
          { color: ElementColors.objectiveValue, values: finished },
          { color: ElementColors.objectivePlan, values: planned },
        ]}
        domainX={[0.5, months.length + 0.5]}
        {...getChartDomainYAndTickValuesByMaxY(1.15 * largest)}
        onSelect={setIndex}
      >
        {(plot) =>
          month && (
            <Tooltip plot={plot} xValue={index + 1} month={month} isLeft={index >= months.length / 2} />
          )
        }
      </LineChart>
      {month && (
        <View style={styles.rows}>
          <Text style={styles.title}>{formatTime(moveIntoFirstMonth(month.begin_at), "M月份")}</Text>
          {increases.map(([name, amount]) => (
            <View key={name} style={styles.row}>
              <Text style={Type.note}>{name}</Text>
              <Text style={Type.note}>
                {normalizeNumber(month[amount] - (months[index - 1]?.[amount] ?? 0))}
              </Text>
            </View>
          ))}
        </View>
      )}
    </View>
  );
}

interface TooltipProps {
  plot: Plot;
  /** The position of the month on the x-axis. */
  xValue: number;
  month: ObjectivePlan;
  isLeft: boolean;
}

function Tooltip({ plot, xValue, month, isLeft }: TooltipProps) {
  const x = plot.x(xValue);
  const top = Math.max(0, plot.y(month.plan_amount) - 30);
  return (
    <>
      <View style={[styles.line, { left: x, top: plot.top, height: plot.bottom - plot.top }]} />
      <View style={[styles.card, { top }, isLeft ? { right: plot.width - x + 18 } : { left: x + 18 }]}>
        <Dot color={ElementColors.objectivePlan} text={`目标计划：${month.plan_amount}`} />
        <Dot color={ElementColors.objectiveValue} text={`当前值：${month.finished_amount}`} />
      </View>
    </>
  );
}

export function Dot({ color, text }: { color: string; text: string }) {
  return (
    <View style={styles.legend}>
      <View style={[styles.dot, { backgroundColor: color }]} />
      <Text numberOfLines={1} style={Type.small}>
        {text}
      </Text>
    </View>
  );
}

const styles = StyleSheet.create({
  chart: { paddingHorizontal: 16 },
  line: { position: "absolute", width: 1, backgroundColor: Colors.primary },
  card: {
    position: "absolute",
    padding: 8,
    gap: 6,
    borderRadius: 8,
    backgroundColor: Colors.surface,
    boxShadow: "0 2px 12px rgba(0, 0, 0, 0.16)",
  },
  legend: { flexDirection: "row", alignItems: "center", gap: 4 },
  dot: { width: 8, height: 8, borderRadius: 4 },
  rows: { marginTop: 8 },
  title: { ...Type.body, fontWeight: "bold", paddingVertical: 8 },
  row: {
    paddingVertical: 10,
    flexDirection: "row",
    alignItems: "center",
    justifyContent: "space-between",
    borderTopWidth: StyleSheet.hairlineWidth,
    borderTopColor: Colors.line,
  },
});
