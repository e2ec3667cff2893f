import type { ReactNode } from "react";
import { Pressable, StyleSheet, View } from "react-native";

import { formatTime } from "@/common/dates";
import { Colors, ElementColors } from "@/constants/theme";
import { Text } from "@/platform/text";
import { IconButton } from "@/ui/kit/buttons/IconButton";
import { useGuardedPress } from "@/ui/kit/buttons/useGuardedPress";
import { askDate } from "@/ui/kit/forms/askDate";

interface Props {
  time: number;
  /** What the user can pick after a tap on the month. */
  mode: "month" | "date";
  onTurn: (months: number) => void;
  onPick: (time: number) => void;
  onToday: () => void;
  /** How long an arrow ignores further presses, in ms. */
  pause?: number;
  /** Shown at the left end. */
  children?: ReactNode;
}

/** A bar above a calendar, with its month and buttons to reach other months. */
export function MonthBar({ time, mode, onTurn, onPick, onToday, pause, children }: Props) {
  const pick = useGuardedPress(async () => {
    const date = await askDate({ mode, defaultValue: new Date(time) });
    if (date) onPick(date.getTime());
  });
  const arrow = { iconSize: 18, iconColor: ElementColors.monthBar, pause };
  return (
    <View style={styles.bar}>
      <View style={[styles.side, styles.left]}>{children}</View>
      <View style={styles.center}>
        <IconButton {...arrow} accessibilityLabel="上个月" iconName="zuo-xi" onPress={() => onTurn(-1)} />
        <Pressable accessibilityRole="button" hitSlop={10} onPress={pick}>
          <Text style={styles.month}>{formatTime(time, "YYYY年MM月")}</Text>
        </Pressable>
        <IconButton {...arrow} accessibilityLabel="下个月" iconName="you-xi" onPress={() => onTurn(1)} />
      </View>
      <View style={[styles.side, styles.right]}>
        <Pressable accessibilityRole="button" hitSlop={10} onPress={onToday}>
          <Text style={styles.today}>今天</Text>
        </Pressable>
      </View>
    </View>
  );
}

const styles = StyleSheet.create({
  bar: { marginBottom: 8, flexDirection: "row", alignItems: "center" },
  side: { flex: 2 },
  left: { alignItems: "flex-start" },
  right: { alignItems: "flex-end" },
  center: { flex: 5, flexDirection: "row", alignItems: "center", justifyContent: "center", gap: 8 },
  month: { fontSize: 14, lineHeight: 21, color: ElementColors.monthBar },
  today: { fontSize: 15, lineHeight: 21, fontWeight: "bold", color: Colors.primary },
});
