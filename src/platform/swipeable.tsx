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
  /** What lies under the two ends of the row, each as wide as it will ever be. */
  left?: ReactNode;
  right?: ReactNode;
  /** How much farther the finger moves than the row. */
  friction: number;
  /** A row that was moved so far opens when it is let go. */
  threshold: number;
  onDrag: () => void;
}

/** A row that is pushed aside to uncover what lies under it; a tap closes it. */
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

/** Unseen under a closed row, whose corners are round and which is translucent while it is pressed. */
function Side({ progress, children }: { progress: SharedValue<number>; children: ReactNode }) {
  const shown = useAnimatedStyle(() => ({ opacity: progress.value === 0 ? 0 : 1 }));
  return <Animated.View style={[styles.side, shown]}>{children}</Animated.View>;
}

const styles = StyleSheet.create({ side: { flexDirection: "row", flexShrink: 1 } });
