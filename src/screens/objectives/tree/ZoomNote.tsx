import { useEffect, useState } from "react";
import { StyleSheet, View } from "react-native";

import { SECOND } from "@/constants/general";
import { Colors, ElementColors } from "@/constants/theme";
import { Text } from "@/platform/text";

import { useFrameSelector, type Viewport } from "./viewport";

/** Shows the zoom while it changes, and a moment longer. */
export function ZoomNote({ viewport }: { viewport: Viewport }) {
  const percentage = useFrameSelector(viewport, ({ zoom }) => Math.trunc(zoom * 100));
  const [settled, setSettled] = useState(percentage);
  useEffect(() => {
    const timer = setTimeout(setSettled, 3 * SECOND, percentage);
    return () => clearTimeout(timer);
  }, [percentage]);

  if (percentage === settled) return null;
  return (
    <View style={styles.box}>
      <Text style={styles.text}>{percentage}%</Text>
    </View>
  );
}

const styles = StyleSheet.create({
  box: {
    position: "absolute",
    top: 20,
    alignSelf: "center",
    width: 60,
    height: 34,
    alignItems: "center",
    justifyContent: "center",
    borderRadius: 8,
    backgroundColor: ElementColors.zoom,
    pointerEvents: "none",
  },
  text: { fontSize: 14, color: Colors.onFill },
});
