import { useEffect, useState } from "react";
import { Platform, StyleSheet, View, type GestureResponderEvent, type ViewStyle } from "react-native";

const BLOCK_MS = 300;
/** The taps of a double tap are closer to each other than this. */
const DOUBLE_TAP_DISTANCE = 40;

/** Whether something has opened or closed since the last touch began. */
let hasChanged = false;
let lastTouch = { x: 0, y: 0, time: 0 };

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
    hasChanged = true;
  }, [steps]);
  useEffect(() => {
    if (!isBlocking) return;
    const timer = setTimeout(() => setIsBlocking(false), BLOCK_MS);
    return () => clearTimeout(timer);
  }, [isBlocking, steps]);
  return isBlocking && <View key={steps} style={styles.blocker} />;
}

/**
 * For phones, which leave out the blocker because it draws nothing: there, the outermost view takes the second tap. It
 * also takes the one after something has opened. That tap can still hit the row or button below, which would open the
 * same page again: phones choose the target when the finger comes down, while the new page is still being made. Any
 * other touch counts, such as the next one after a swipe back, or after a sheet that slid out before it closed.
 * In browsers, this keeps a double tap on a picture from opening and closing it.
 */
export function isSecondTap({ nativeEvent }: GestureResponderEvent) {
  const { pageX: x, pageY: y, timestamp: time } = nativeEvent;
  const isDoubleTap =
    time - lastTouch.time < BLOCK_MS && Math.hypot(x - lastTouch.x, y - lastTouch.y) < DOUBLE_TAP_DISTANCE;
  if (hasChanged && isDoubleTap) return true;
  hasChanged = false;
  lastTouch = { x, y, time };
  return false;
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
