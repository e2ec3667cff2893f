import { Pressable, StyleSheet, View } from "react-native";

import { Colors, Type } from "@/constants/theme";
import { back, dismissOverlay, isOverlay } from "@/navigation/nav";
import type { ScreenLoader, ScreenProps } from "@/navigation/nav";
import { Text } from "@/platform/text";

/** A plain page with the screen's name and a way back. */
export function makeUnbuiltScreen(name: string): ScreenLoader {
  const UnbuiltScreen = ({ componentId }: ScreenProps) => (
    <View style={styles.page}>
      <Text style={styles.name}>{name}</Text>
      <Pressable
        accessibilityRole="button"
        style={styles.button}
        onPress={() => (isOverlay(componentId) ? dismissOverlay(componentId) : back())}
      >
        <Text style={styles.back}>返回</Text>
      </Pressable>
    </View>
  );
  return async () => ({ default: UnbuiltScreen });
}

const styles = StyleSheet.create({
  page: { flex: 1, alignItems: "center", justifyContent: "center", backgroundColor: Colors.surface },
  name: Type.title,
  button: { padding: 16 },
  back: { fontSize: 16, color: Colors.primary },
});
