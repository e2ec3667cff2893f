import { Pressable, StyleSheet, View } from "react-native";

import { changeOpacity } from "@/common/colors";
import { Colors } from "@/constants/theme";
import { Text } from "@/platform/text";

import type { TimeUnit } from "./taskStatistics";

const options = [
  { value: "day", label: "日" },
  { value: "week", label: "周" },
] as const;

interface Props {
  value: TimeUnit;
  onValueChanged: (value: TimeUnit) => void;
}

export const TimeUnitSwitch = ({ value, onValueChanged }: Props) => (
  <View accessibilityRole="radiogroup" style={styles.box}>
    {options.map((option) => (
      <Pressable
        key={option.value}
        accessibilityRole="radio"
        aria-checked={option.value === value}
        hitSlop={8}
        style={[styles.option, option.value === value && styles.chosen]}
        onPress={() => onValueChanged(option.value)}
      >
        <Text style={[styles.label, option.value === value && styles.chosenLabel]}>{option.label}</Text>
      </Pressable>
    ))}
  </View>
);

const styles = StyleSheet.create({
  box: { flexDirection: "row", borderWidth: 1, borderColor: Colors.line, borderRadius: 4, padding: 2 },
  option: { width: 24, height: 24, borderRadius: 2, alignItems: "center", justifyContent: "center" },
  chosen: { backgroundColor: changeOpacity(Colors.primary, 0.1) },
  label: { fontSize: 13, color: Colors.textWeak },
  chosenLabel: { color: Colors.primary },
});
