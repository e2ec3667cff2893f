import { useEffect } from "react";
import { StyleSheet, View } from "react-native";

import { SECOND } from "@/constants/general";
import { Colors } from "@/constants/theme";
import { dismissOverlay } from "@/navigation/helpers";
import type { ScreenProps } from "@/navigation/nav";
import { AlertText } from "@/platform/text";

export default function Toast({ componentId, text }: ScreenProps<{ text: string }>) {
  useEffect(() => {
    const timer = setTimeout(() => dismissOverlay(componentId), 2 * SECOND);
    return () => clearTimeout(timer);
  }, [componentId]);

  return (
    <View style={styles.screen}>
      <AlertText style={styles.text}>{text}</AlertText>
    </View>
  );
}

const styles = StyleSheet.create({
  // Below the middle of the screen, because dialogs are shown in the middle.
  screen: {
    flex: 1,
    alignItems: "center",
    justifyContent: "flex-end",
    paddingHorizontal: 40,
    paddingBottom: "35%",
    pointerEvents: "none",
  },
  text: {
    paddingHorizontal: 16,
    paddingVertical: 10,
    borderRadius: 8,
    overflow: "hidden",
    fontSize: 15,
    lineHeight: 22,
    textAlign: "center",
    color: Colors.onFill,
    backgroundColor: "rgba(0, 0, 0, 0.75)",
  },
});
