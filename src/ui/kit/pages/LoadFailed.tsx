import { StyleSheet, View } from "react-native";

import { Type } from "@/constants/theme";
import { Text } from "@/platform/text";
import { OutlineButton } from "@/ui/kit/buttons/OutlineButton";

/** In place of a list or page that could not be loaded. */
export function LoadFailed({ onRetry }: { onRetry: () => void }) {
  return (
    <View style={styles.container}>
      <Text style={styles.text}>加载失败</Text>
      <OutlineButton small text="重试" onPress={onRetry} />
    </View>
  );
}

const styles = StyleSheet.create({
  container: { flex: 1, alignItems: "center", justifyContent: "center", gap: 12 },
  text: Type.note,
});
