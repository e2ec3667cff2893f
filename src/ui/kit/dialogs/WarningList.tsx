import { useEffect } from "react";
import { Pressable, StyleSheet, View } from "react-native";

import { changeOpacity } from "@/common/colors";
import { Colors, Type } from "@/constants/theme";
import { dismissOverlay } from "@/navigation/helpers";
import type { ScreenProps } from "@/navigation/nav";
import { useBackOverride } from "@/navigation/useBackOverride";
import { useAlert } from "@/platform/announce";
import { Text } from "@/platform/text";

/** Shows a list of warnings. A tap anywhere closes it. */
export default function WarningList({
  warningList = [],
  componentId,
}: ScreenProps<{ warningList?: string[] }>) {
  const isEmpty = !warningList.length;
  useAlert(warningList.join("\n"));
  const close = () => void dismissOverlay(componentId);
  useBackOverride(componentId, close);
  useEffect(() => {
    if (isEmpty) void dismissOverlay(componentId);
  }, [isEmpty, componentId]);
  if (isEmpty) return null;
  return (
    <Pressable style={styles.backdrop} onPress={close}>
      <View accessibilityRole="alert" style={styles.card}>
        {warningList.map((warning) => (
          <Text key={warning} style={styles.row}>
            {warning}
          </Text>
        ))}
      </View>
    </Pressable>
  );
}

const styles = StyleSheet.create({
  backdrop: {
    flex: 1,
    alignItems: "center",
    justifyContent: "center",
    backgroundColor: changeOpacity("#000000", 0.25),
  },
  card: { width: 211, borderRadius: 8, overflow: "hidden", backgroundColor: Colors.surface },
  row: {
    ...Type.note,
    padding: 12,
    borderBottomWidth: StyleSheet.hairlineWidth,
    borderBottomColor: Colors.line,
  },
});
