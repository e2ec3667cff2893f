import { Pressable, StyleSheet } from "react-native";

import { Colors } from "@/constants/theme";
import { askFor } from "@/navigation/askFor";
import { Text } from "@/platform/text";
import type { Label } from "@/records/tasks";
import { useGuardedPress } from "@/ui/kit/buttons/useGuardedPress";
import { Chevron } from "@/ui/kit/forms/FieldChoice";

interface Props {
  unit?: string;
  type: Label["type"];
  modifyUnit?: (name: string) => void;
  /** Shows the unit as plain text that cannot be pressed. */
  disabled?: boolean;
  /** Shows the unit in gray, but it can still be pressed. */
  inoperable?: boolean;
  showArrowIcon?: boolean;
}

/** The unit of a goal. A press lets the user choose another unit. */
export function UnitLabelButton({
  unit,
  type,
  modifyUnit,
  disabled = false,
  inoperable = false,
  showArrowIcon = false,
}: Props) {
  const pick = useGuardedPress(async () => {
    const chosen = await askFor("Labels", { type, subTitle: "单位", name: unit });
    if (chosen !== undefined) modifyUnit?.(chosen);
  });
  const text = <Text style={[styles.text, (disabled || inoperable) && styles.grey]}>{unit || "单位"}</Text>;
  if (disabled) return text;
  return (
    <Pressable accessibilityRole="button" hitSlop={10} onPress={pick} style={styles.button}>
      {text}
      {showArrowIcon && <Chevron />}
    </Pressable>
  );
}

const styles = StyleSheet.create({
  button: { flexDirection: "row", alignItems: "center" },
  text: { fontSize: 17, color: Colors.primary },
  grey: { color: Colors.hint },
});
