import { Pressable, StyleSheet, View } from "react-native";

import { Colors, ElementColors, Type } from "@/constants/theme";
import { Text } from "@/platform/text";
import { RadioIcon } from "@/ui/kit/rows/RadioIcon";

const texts = { Issue: "问题", Suggest: "建议", Log: "日志" };

/** The types of feedback. The service receives a log as an issue. */
export type FeedbackType = keyof typeof texts;

interface Props {
  types: FeedbackType[];
  value: FeedbackType;
  onChange: (type: FeedbackType) => void;
}

export const TypeChoice = ({ types, value, onChange }: Props) => (
  <View accessibilityRole="radiogroup" style={styles.row}>
    {types.map((type) => (
      <Pressable
        key={type}
        accessibilityRole="radio"
        aria-checked={type === value}
        hitSlop={8}
        onPress={() => onChange(type)}
        style={styles.type}
      >
        <RadioIcon
          selected={type === value}
          size={22}
          selectedColor={Colors.link}
          defaultColor={ElementColors.feedbackRing}
        />
        <Text style={Type.body}>{texts[type]}</Text>
      </Pressable>
    ))}
  </View>
);

const styles = StyleSheet.create({
  row: { paddingTop: 16, paddingBottom: 4, paddingHorizontal: 16, flexDirection: "row", gap: 32 },
  type: { flexDirection: "row", alignItems: "center", gap: 8 },
});
