import { Pressable, StyleSheet } from "react-native";

import { Colors } from "@/constants/theme";
import { Text } from "@/platform/text";
import { useGuardedPress } from "@/ui/kit/buttons/useGuardedPress";

export function TextLink({ text, onPress }: { text: string; onPress: () => void }) {
  return (
    <Pressable accessibilityRole="button" hitSlop={12} onPress={useGuardedPress(onPress)}>
      {({ pressed }) => <Text style={[styles.text, pressed && styles.pressed]}>{text}</Text>}
    </Pressable>
  );
}

const styles = StyleSheet.create({
  text: { fontSize: 14, lineHeight: 20, color: Colors.primary },
  pressed: { opacity: 0.6 },
});
