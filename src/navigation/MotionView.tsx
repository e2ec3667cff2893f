import { useEffect, useState } from "react";
import type { PropsWithChildren } from "react";
import { Animated, Easing, StyleSheet, useWindowDimensions } from "react-native";

/** How long every transition lasts. */
export const MOTION_MS = 250;

/** `slide` is for pushed screens in browsers; phones use native stacks instead. */
export type Motion = "none" | "fade" | "rise" | "slide";

export interface MotionViewProps extends PropsWithChildren {
  motion: Motion;
  /** Hides the view but keeps its state. `later` waits until the view that covers it has arrived. */
  hidden?: false | "now" | "later";
  /** Whether the view is visible, but cannot be reached by touch or screen reader. */
  blocked?: boolean;
  leaving?: boolean;
}

/** A full-size view that comes and goes with a transition. */
export function MotionView({
  motion,
  hidden = false,
  blocked = false,
  leaving = false,
  children,
}: MotionViewProps) {
  const { height } = useWindowDimensions();
  const [progress] = useState(() => new Animated.Value(motion === "none" ? 1 : 0));
  const [covered, setCovered] = useState(false);

  useEffect(() => {
    const toValue = leaving ? 0 : 1;
    const animation = Animated.timing(progress, {
      toValue,
      duration: MOTION_MS,
      easing: Easing.out(Easing.cubic),
      useNativeDriver: true,
    });
    animation.start();
    return () => animation.stop();
  }, [progress, leaving]);

  useEffect(() => {
    if (hidden !== "later") return;
    const timer = setTimeout(() => setCovered(true), MOTION_MS);
    return () => {
      clearTimeout(timer);
      setCovered(false);
    };
  }, [hidden]);

  const translateY = progress.interpolate({ inputRange: [0, 1], outputRange: [height, 0] });
  const unreachable = Boolean(hidden) || blocked || leaving;
  return (
    <Animated.View
      style={[
        StyleSheet.absoluteFill,
        motion === "fade" && { opacity: progress },
        motion === "rise" && { transform: [{ translateY }] },
        (hidden === "now" || (hidden && covered)) && styles.hidden,
      ]}
      pointerEvents={unreachable ? "none" : "auto"}
      accessibilityElementsHidden={unreachable}
      importantForAccessibility={unreachable ? "no-hide-descendants" : "auto"}
    >
      {children}
    </Animated.View>
  );
}

// `display: none` would make lists lose their scroll position.
const styles = StyleSheet.create({ hidden: { opacity: 0 } });
