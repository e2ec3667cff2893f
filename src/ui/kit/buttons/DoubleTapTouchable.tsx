import { useEffect, useRef, type ReactNode, type Ref } from "react";
import { Platform, Pressable, type PressableProps, type ViewInstance } from "react-native";

import { useGuardedPress } from "./useGuardedPress";

interface Props {
  ref?: Ref<ViewInstance>;
  /** Within so many milliseconds a second tap makes a double tap. */
  delay?: number;
  onPress?: () => void;
  onDoublePress?: () => void;
  onLongPress?: () => void;
  disabled?: boolean;
  /** For content with links or buttons of its own: what screen readers call the whole. */
  groupName?: string;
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
  groupName,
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
      {...(groupName && asGroup(groupName))}
    >
      {children}
    </Pressable>
  );
}

/** On phones one element would hide the links in it, and its name what it says. */
const asGroup = (name: string): PressableProps =>
  Platform.OS === "web" ? { role: "group", "aria-label": name } : { accessible: false };
