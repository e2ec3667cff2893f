import { useState } from "react";
import { Pressable, ScrollView, StyleSheet, View } from "react-native";

import { changeOpacity, getHexColor } from "@/common/colors";
import { formatTime } from "@/common/dates";
import { DAY, MINUTE } from "@/constants/general";
import { Colors, Type } from "@/constants/theme";
import { Text } from "@/platform/text";
import { DateWheels } from "@/ui/kit/forms/DateWheels";

import { FilterSection } from "./FilterSection";
import { getPresetTimeRanges, type TimeSpan } from "./teamFilter";

const MAX_LENGTH = 365 * DAY;
const minDate = new Date(1980, 0, 1);
const maxDate = new Date(2050, 11, 31, 23, 59);

type End = keyof TimeSpan;

/** Changes one end of a time span, and moves the other one if the span would be longer than a year. */
export const changeEnd = ({ from, to }: TimeSpan, end: End, time: number): TimeSpan =>
  end === "to"
    ? { from: Math.max(from, time - MAX_LENGTH), to: time }
    : { from: time, to: Math.min(to, time + MAX_LENGTH) };

interface Props {
  value: TimeSpan;
  onChange: (value: TimeSpan) => void;
}

export function TimeRangeSelect({ value, onChange }: Props) {
  const { from, to } = value;
  const [end, setEnd] = useState<End>("from");
  const [presets] = useState(getPresetTimeRanges);
  // The span ends at midnight, but the user sees and chooses its last day.
  const shown: TimeSpan = { from, to: to - MINUTE };
  const isWrong = shown.from > shown.to;
  const isPreset = (preset?: TimeSpan) => preset?.from === from && preset.to === to;
  const isCustom = !presets.some((preset) => isPreset(preset.value));
  return (
    <FilterSection
      title={`${formatTime(shown.from, "YYYY/MM/DD")} - ${formatTime(shown.to, "YYYY/MM/DD")}`}
      isWrong={isWrong}
    >
      {isWrong && <Text style={styles.error}>起始时间不能晚于截止时间</Text>}
      <ScrollView horizontal showsHorizontalScrollIndicator={false} contentContainerStyle={styles.presets}>
        {presets.map((preset) => {
          const isCurrent = preset.value ? isPreset(preset.value) : isCustom;
          return (
            <Pressable
              key={preset.title}
              accessibilityRole="radio"
              aria-checked={isCurrent}
              style={[styles.preset, isCurrent && styles.current]}
              onPress={() => preset.value && onChange(preset.value)}
            >
              <Text style={[styles.presetText, isCurrent && styles.currentText]}>{preset.title}</Text>
            </Pressable>
          );
        })}
      </ScrollView>
      <View style={styles.ends}>
        {(["from", "to"] as const).map((side) => (
          <Pressable
            key={side}
            accessibilityRole="radio"
            accessibilityLabel={side === "from" ? "起始时间" : "截止时间"}
            aria-checked={side === end}
            style={[styles.end, side === end && styles.current]}
            onPress={() => setEnd(side)}
          >
            <Text
              numberOfLines={1}
              adjustsFontSizeToFit
              style={[styles.endText, side === end && styles.currentText]}
            >
              {formatTime(shown[side], "YYYY年MM月DD 周dd")}
            </Text>
          </Pressable>
        ))}
        <View style={[styles.arrow, end === "from" && styles.currentArrow]} />
      </View>
      <DateWheels
        key={end}
        mode="date"
        value={new Date(shown[end])}
        minDate={minDate}
        maxDate={maxDate}
        onChange={(date) => onChange(changeEnd(value, end, date.getTime() + value[end] - shown[end]))}
      />
    </FilterSection>
  );
}

const BOX = 44;
const CURRENT = getHexColor(changeOpacity(Colors.primary, 0.1));

const styles = StyleSheet.create({
  error: { ...Type.small, paddingHorizontal: 16, color: Colors.danger },
  presets: { paddingHorizontal: 16, paddingVertical: 8, gap: 8 },
  preset: { paddingHorizontal: 12, paddingVertical: 6, borderRadius: 14, backgroundColor: Colors.panel },
  presetText: Type.note,
  current: { backgroundColor: CURRENT },
  currentText: { color: Colors.primary },
  ends: {
    marginHorizontal: 16,
    marginVertical: 8,
    flexDirection: "row",
    borderRadius: 8,
    overflow: "hidden",
  },
  end: {
    flex: 1,
    height: BOX,
    paddingLeft: 20,
    paddingRight: 8,
    justifyContent: "center",
    backgroundColor: Colors.panel,
  },
  endText: Type.note,
  // The arrow of the first box reaches into the second one.
  arrow: {
    position: "absolute",
    left: "50%",
    borderTopWidth: BOX / 2,
    borderBottomWidth: BOX / 2,
    borderLeftWidth: 12,
    borderTopColor: "transparent",
    borderBottomColor: "transparent",
    borderLeftColor: Colors.panel,
  },
  currentArrow: { borderLeftColor: CURRENT },
});
