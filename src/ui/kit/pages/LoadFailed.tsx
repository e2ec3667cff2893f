import { StyleSheet, View } from "react-native";

import { Type } from "@/constants/theme";
import { Text } from "@/platform/text";
import { OutlineButton } from "@/ui/kit/buttons/OutlineButton";

interface Props {
  text?: string;
  /** Called when "重试" is pressed. Omit this where a retry would not help. */
  onRetry?: () => void;
}

/** Shown instead of a list or page that could not be loaded. */
export function LoadFailed({ text = "加载失败", onRetry }: Props) {
  return (
    <View style={styles.container}>
      <Text style={styles.text}>{text}</Text>
      {onRetry && <OutlineButton small text="重试" onPress={onRetry} />}
    </View>
  );
}

const styles = StyleSheet.create({
  container: { flex: 1, alignItems: "center", justifyContent: "center", gap: 12 },
  text: Type.note,
});
