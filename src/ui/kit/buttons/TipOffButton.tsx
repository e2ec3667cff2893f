import { Pressable, StyleSheet, type StyleProp, type ViewStyle } from "react-native";

import { Type } from "@/constants/theme";
import { showModal } from "@/navigation/helpers";
import { Text } from "@/platform/text";

import { useGuardedPress } from "./useGuardedPress";

/** A button at the bottom of a page that opens the form for reporting its content. */
export function TipOffButton({ containerStyle }: { containerStyle?: StyleProp<ViewStyle> }) {
  const open = useGuardedPress(() => showModal("ProblemFeedback", { title: "举报", hiddenType: true }));
  return (
    <Pressable accessibilityRole="button" onPress={open} style={[styles.row, containerStyle]}>
      <Text style={Type.note}>举报</Text>
    </Pressable>
  );
}

const styles = StyleSheet.create({ row: { padding: 16, alignItems: "center" } });
