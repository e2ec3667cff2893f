import type { ReactNode, Ref } from "react";
import { StyleSheet } from "react-native";
import ReanimatedSwipeable, { type SwipeableMethods } from "react-native-gesture-handler/ReanimatedSwipeable";
import Animated, { useAnimatedStyle, type SharedValue } from "react-native-reanimated";

export interface SwipeableHandle {
  close(): void;
}

export interface SwipeableProps {
  ref?: Ref<SwipeableHandle>;
  children: ReactNode;
  /** What is under the two ends of the row, each with its final width. */
  left?: ReactNode;
  right?: ReactNode;
  /** How much farther the finger moves than the row. */
  friction: number;
  /** How far a row must be moved to open when it is released. */
  threshold: number;
  onDrag: () => void;
}

/** A row that is swiped aside to show what is under it. A tap closes it. */
export function Swipeable({ ref, left, right, threshold, onDrag, ...props }: SwipeableProps) {
  return (
    <ReanimatedSwipeable
      {...props}
      ref={ref as Ref<SwipeableMethods>}
      leftThreshold={threshold}
      rightThreshold={threshold}
      overshootFriction={200}
      renderLeftActions={left ? (progress) => <Side progress={progress}>{left}</Side> : undefined}
      renderRightActions={right ? (progress) => <Side progress={progress}>{right}</Side> : undefined}
      onSwipeableOpenStartDrag={onDrag}
    />
  );
}

/** Hidden under a closed row, because the row has round corners and is translucent while it is pressed. */
function Side({ progress, children }: { progress: SharedValue<number>; children: ReactNode }) {
  const shown = useAnimatedStyle(() => ({ opacity: progress.value === 0 ? 0 : 1 }));
  return <Animated.View style={[styles.side, shown]}>{children}</Animated.View>;
}

const styles = StyleSheet.create({ side: { flexDirection: "row", flexShrink: 1 } });
