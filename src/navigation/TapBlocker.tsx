import { useEffect, useState } from "react";
import { Platform, StyleSheet, View, type ViewStyle } from "react-native";

const BLOCK_MS = 300;

/**
 * Blocks touches for a moment when `steps` falls, which means that a screen or dialog has closed. The second tap of a
 * double tap must not hit what is below.
 */
export function TapBlocker({ steps }: { steps: number }) {
  const [previous, setPrevious] = useState(steps);
  const [isBlocking, setIsBlocking] = useState(false);
  if (previous !== steps) {
    setPrevious(steps);
    setIsBlocking(steps < previous);
  }
  useEffect(() => {
    if (!isBlocking) return;
    const timer = setTimeout(() => setIsBlocking(false), BLOCK_MS);
    return () => clearTimeout(timer);
  }, [isBlocking, steps]);
  return isBlocking && <View key={steps} style={styles.blocker} />;
}

const styles = StyleSheet.create({
  blocker: {
    ...StyleSheet.absoluteFill,
    // In a busy browser, the timer comes late, and taps would be lost.
    ...(Platform.OS === "web" &&
      ({
        animationKeyframes: { to: { visibility: "hidden" } },
        animationDuration: `${BLOCK_MS}ms`,
        animationFillMode: "forwards",
      } as ViewStyle)),
  },
});
