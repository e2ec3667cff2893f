import { StyleSheet, View } from "react-native";

import { getChartDomainYAndTickValuesByMaxY } from "@/ui/charts/chartTickHelpers";
import { LineChart, type ChartLine } from "@/ui/charts/LineChart";
import { CenteredLoading } from "@/ui/kit/pages/Loading";

interface Props {
  labels: string[];
  /** Undefined until the tasks are counted. */
  lines: ChartLine[] | undefined;
}

const HEIGHT = 170;

/** A line chart of task counts per day or week. */
export function TrendLineChart({ labels, lines }: Props) {
  if (!lines)
    return (
      <View style={styles.waiting}>
        <CenteredLoading />
      </View>
    );
  const axis = getChartDomainYAndTickValuesByMaxY(Math.max(0, ...lines.flatMap(({ values }) => values)));
  return (
    <LineChart
      labels={labels}
      lines={lines}
      domainX={[0.75, labels.length + 0.25]}
      height={HEIGHT}
      {...axis}
    />
  );
}

const styles = StyleSheet.create({ waiting: { height: HEIGHT } });
