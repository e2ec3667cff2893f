import { StyleSheet, View } from "react-native";

import { Type } from "@/constants/theme";
import { Text } from "@/platform/text";
import { OutlineButton } from "@/ui/kit/buttons/OutlineButton";

interface Props {
  text?: string;
  /** Left out where asking again would change nothing. */
  onRetry?: () => void;
}

/** In place of a list or page that could not be loaded. */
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
