import { useEffect, useRef, type ReactNode, type Ref } from "react";
import { Pressable, type View } from "react-native";

import { useGuardedPress } from "./useGuardedPress";

interface Props {
  ref?: Ref<View>;
  /** Within so many milliseconds a second tap makes a double tap. */
  delay?: number;
  onPress?: () => void;
  onDoublePress?: () => void;
  onLongPress?: () => void;
  disabled?: boolean;
  children: ReactNode;
}

/** Tells a single tap from a double one. Without `onDoublePress` there is nothing to wait for. */
export function DoubleTapTouchable({
  ref,
  delay,
  onPress,
  onDoublePress,
  onLongPress,
  disabled = false,
  children,
}: Props) {
  const waiting = useRef<ReturnType<typeof setTimeout>>(undefined);
  useEffect(() => () => clearTimeout(waiting.current), []);
  const pressOnce = useGuardedPress(onPress);
  const pressTwice = useGuardedPress(onDoublePress);

  const tap = () => {
    if (!onDoublePress) return pressOnce();
    if (waiting.current === undefined) {
      waiting.current = setTimeout(() => {
        waiting.current = undefined;
        pressOnce();
      }, delay || 150);
      return;
    }
    clearTimeout(waiting.current);
    waiting.current = undefined;
    pressTwice();
  };
  return (
    <Pressable
      ref={ref}
      disabled={disabled}
      onPress={tap}
      onLongPress={onLongPress}
      style={({ pressed }) => pressed && { opacity: 0.75 }}
    >
      {children}
    </Pressable>
  );
}
