import { useEffect, useRef, type ReactNode } from "react";
import { StyleSheet, View } from "react-native";
import { Pressable } from "react-native-gesture-handler";
import ReanimatedSwipeable, {
  type SwipeableMethods,
} from "react-native-gesture-handler/ReanimatedSwipeable";
import Animated, { interpolate, useAnimatedStyle, useSharedValue } from "react-native-reanimated";
import type { SharedValue } from "react-native-reanimated";
import { Text } from "@/platform/text";

export interface SwipeAction {
  text: string;
  color: string;
  pressAction: () => void;
}

interface Props {
  children: ReactNode;
  /** The row closes when this turns false: of a list only the row touched last is active. */
  active: boolean;
  leftButtons?: readonly SwipeAction[];
  rightButtons?: readonly SwipeAction[];
}

/** A row that is swiped aside to show buttons. */
export function SwipeableRow({ children, active, leftButtons, rightButtons }: Props) {
  const swipeable = useRef<SwipeableMethods>(null);
  useEffect(() => {
    const row = swipeable.current;
    if (active) return () => row?.close();
  }, [active]);

  const renderButtons = (side: 1 | -1, buttons: readonly SwipeAction[] | undefined) =>
    buttons?.length
      ? (progress: SharedValue<number>, _: unknown, { close }: SwipeableMethods) => (
          <View style={[styles.buttons, side < 0 && styles.left]}>
            {buttons.map((button, i) => (
              <SwipeActionButton key={i} {...button} side={side} progress={progress} close={close} />
            ))}
          </View>
        )
      : undefined;
  return (
    <ReanimatedSwipeable
      ref={swipeable}
      friction={2}
      leftThreshold={16}
      rightThreshold={16}
      overshootFriction={200}
      renderLeftActions={renderButtons(-1, leftButtons)}
      renderRightActions={renderButtons(1, rightButtons)}
    >
      {children}
    </ReanimatedSwipeable>
  );
}
