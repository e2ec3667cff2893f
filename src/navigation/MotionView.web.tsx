import { useRef, type RefObject } from "react";
import { StyleSheet, View } from "react-native";
import type { ViewInstance, ViewProps, ViewStyle } from "react-native";

import { useFocusHandover } from "./focus.web";
import type { Motion, MotionViewProps } from "./MotionView";

export const MOTION_MS = 250;

/** The browser's own animations: they stay smooth while a new screen is being built. */
export function MotionView({ motion, hidden, blocked, leaving, children }: MotionViewProps) {
  const inert = Boolean(hidden || blocked || leaving);
  const view = useRef<ViewInstance>(null);
  useFocusHandover(view as unknown as RefObject<HTMLElement>, inert);
  return (
    <View
      ref={view}
      // A long press has opened something over this: when the finger leaves, the browser would press that.
      onTouchEndCapture={inert ? (event) => event.preventDefault() : undefined}
      style={[
        styles.fill,
        motion !== "none" && styles.moving,
        leaving ? styles[`${motion}Out`] : styles[`${motion}In`],
        hidden && styles.hidden,
        hidden === "later" && styles.later,
      ]}
      {...({ inert } as ViewProps)}
    >
      {children}
    </View>
  );
}

const from: Record<Exclude<Motion, "none">, object> = {
  fade: { opacity: 0 },
  rise: { transform: "translateY(100%)" },
  slide: { transform: "translateX(100%)" },
};
// React Native's types know nothing of the browser's animations.
const coming = (motion: keyof typeof from) => ({ animationKeyframes: { from: from[motion] } }) as ViewStyle;
const going = (motion: keyof typeof from) => ({ animationKeyframes: { to: from[motion] } }) as ViewStyle;

const styles = StyleSheet.create({
  // It may hold the focus for what is still to come, without a frame around it.
  fill: { ...StyleSheet.absoluteFill, outlineStyle: "solid", outlineWidth: 0 },
  moving: {
    animationDuration: `${MOTION_MS}ms`,
    animationTimingFunction: "cubic-bezier(0.25, 0.8, 0.3, 1)",
    animationFillMode: "both",
  } as ViewStyle,
  noneIn: {},
  noneOut: {},
  fadeIn: coming("fade"),
  fadeOut: going("fade"),
  riseIn: coming("rise"),
  riseOut: going("rise"),
  slideIn: coming("slide"),
  slideOut: going("slide"),
  // `display: none` would make lists forget where they were scrolled to.
  hidden: { visibility: "hidden" } as ViewStyle,
  later: {
    transitionProperty: "visibility",
    transitionDuration: "0s",
    transitionDelay: `${MOTION_MS}ms`,
  } as ViewStyle,
});
