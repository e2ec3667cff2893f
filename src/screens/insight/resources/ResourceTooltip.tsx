import { StyleSheet, useWindowDimensions, View } from "react-native";
import { useSafeAreaInsets } from "react-native-safe-area-context";

import { ChartColors, Colors } from "@/constants/theme";
import { useScreenSize } from "@/navigation/column";
import { Text } from "@/platform/text";

import type { HeatmapCell } from "./HeatmapGrid";

export interface UnsetTask {
  name: string;
  channelId: string;
}

interface Props {
  cell: HeatmapCell;
  /** The tasks that end on that day and have no estimated hours. */
  unsetTasks: UnsetTask[];
  /** Where the user has pressed, in the window's coordinates. */
  position: { pageX: number; pageY: number };
}

const WIDTH = 288;
const HEIGHT = 187;
const GAP = 12;
const MORE = "······";

/** Shows the free and the booked hours of a member's day, and the tasks behind them. */
export function ResourceTooltip({ cell, unsetTasks, position: { pageX, pageY } }: Props) {
  const { width, height } = useScreenSize();
  // In a wide browser window, the screens are a centered column, and `pageX` counts from the edge of the window.
  const x = pageX - (useWindowDimensions().width - width) / 2;
  const insets = useSafeAreaInsets();
  const left = Math.max(insets.left + 4, Math.min(x + GAP, width - insets.right - WIDTH - 4));
  const below = pageY + GAP;
  const top = below + HEIGHT + 85 < height ? below : Math.max(insets.top + 4, pageY - GAP - HEIGHT);

  const { estChannels } = cell;
  const booked = estChannels
    .slice(0, 2)
    .map(({ channelName, hrWorkHours }) => `${channelName}: ${hrWorkHours}小时`);
  const freeLines = estChannels.length > 2 ? 1 : 4 - estChannels.length;
  return (
    <View accessibilityRole="summary" style={[styles.box, { left, top }]}>
      <Title text={`空余工时：${cell.bottom}，已占用工时：${cell.top}`} />
      <Lines texts={estChannels.length > 2 ? [...booked, MORE] : booked} ellipsizeMode="middle" />
      <View style={styles.gap} />
      <Title text="当日需处理未评估工时的有：" />
      <Lines
        texts={[
          ...unsetTasks.slice(0, freeLines).map(({ name }) => name),
          ...(unsetTasks.length > freeLines ? [MORE] : []),
        ]}
        ellipsizeMode="tail"
      />
    </View>
  );
}

const Title = ({ text }: { text: string }) => (
  <>
    <Text numberOfLines={1} style={styles.title}>
      {text}
    </Text>
    <View style={styles.divider} />
  </>
);

const Lines = ({ texts, ellipsizeMode }: { texts: string[]; ellipsizeMode: "middle" | "tail" }) =>
  texts.map((text, i) => (
    <Text key={i} numberOfLines={1} ellipsizeMode={ellipsizeMode} style={styles.line}>
      {text}
    </Text>
  ));

const styles = StyleSheet.create({
  box: {
    position: "absolute",
    width: WIDTH,
    height: HEIGHT,
    paddingHorizontal: 8,
    paddingVertical: 10,
    borderRadius: 4,
    backgroundColor: Colors.surface,
    boxShadow: "0 0 8px rgba(0, 0, 0, 0.16)",
  },
  title: { fontSize: 12, lineHeight: 16, color: Colors.text },
  divider: { width: 150, height: 1, marginTop: 6, backgroundColor: ChartColors.grid },
  line: { marginTop: 5, fontSize: 12, lineHeight: 15, color: Colors.textWeak },
  gap: { height: 10 },
});
