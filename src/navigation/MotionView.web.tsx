import { useRef, type RefObject } from "react";
import { StyleSheet, View } from "react-native";
import type { ViewInstance, ViewProps, ViewStyle } from "react-native";

import { useFocusTransfer } from "./focus.web";
import type { Motion, MotionViewProps } from "./MotionView";

export const MOTION_MS = 250;

/** Uses CSS animations, which stay smooth while a new screen is being rendered. */
export function MotionView({ motion, hidden, blocked, leaving, children }: MotionViewProps) {
  const inert = Boolean(hidden || blocked || leaving);
  const view = useRef<ViewInstance>(null);
  useFocusTransfer(view as unknown as RefObject<HTMLElement>, inert);
  return (
    <View
      ref={view}
      // When a long press has opened another view above this one, lifting the finger would press the new view.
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

const hiddenStyles: Record<Exclude<Motion, "none">, object> = {
  fade: { opacity: 0 },
  rise: { transform: "translateY(100%)" },
  slide: { transform: "translateX(100%)" },
};
// React Native's types do not include CSS animations.
const enterStyle = (motion: keyof typeof hiddenStyles) =>
  ({ animationKeyframes: { from: hiddenStyles[motion] } }) as ViewStyle;
const exitStyle = (motion: keyof typeof hiddenStyles) =>
  ({ animationKeyframes: { to: hiddenStyles[motion] } }) as ViewStyle;

const styles = StyleSheet.create({
  // No focus ring: the view can hold the focus until its content is loaded.
  fill: { ...StyleSheet.absoluteFill, outlineStyle: "solid", outlineWidth: 0 },
  moving: {
    animationDuration: `${MOTION_MS}ms`,
    animationTimingFunction: "cubic-bezier(0.25, 0.8, 0.3, 1)",
    animationFillMode: "both",
  } as ViewStyle,
  noneIn: {},
  noneOut: {},
  fadeIn: enterStyle("fade"),
  fadeOut: exitStyle("fade"),
  riseIn: enterStyle("rise"),
  riseOut: exitStyle("rise"),
  slideIn: enterStyle("slide"),
  slideOut: exitStyle("slide"),
  // `display: none` would make lists lose their scroll position.
  hidden: { visibility: "hidden" } as ViewStyle,
  later: {
    transitionProperty: "visibility",
    transitionDuration: "0s",
    transitionDelay: `${MOTION_MS}ms`,
  } as ViewStyle,
});
