import { createContext, useContext, useEffect, useRef, type ReactNode, type Ref } from "react";
import { Platform, Pressable, type PressableProps, type ViewInstance } from "react-native";

import { useGuardedPress } from "./useGuardedPress";

interface Props {
  ref?: Ref<ViewInstance>;
  /** The longest time between the two taps of a double tap, in ms. */
  delay?: number;
  onPress?: () => void;
  onDoublePress?: () => void;
  onLongPress?: () => void;
  disabled?: boolean;
  /** The name for screen readers, for content that has links or buttons of its own. */
  groupName?: string;
  children: ReactNode;
}

const LongPressAround = createContext<Props["onLongPress"]>(undefined);

/**
 * What a long press on the surrounding `DoubleTapTouchable` does. On phones, a text that reacts to taps also takes the
 * long presses, and would treat them as taps, so it needs this as its own `onLongPress`.
 */
export const useLongPressAround = () => useContext(LongPressAround);

/** Distinguishes single taps from double taps. Without `onDoublePress`, single taps are handled without delay. */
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
  const tapTimer = useRef<ReturnType<typeof setTimeout>>(undefined);
  useEffect(() => () => clearTimeout(tapTimer.current), []);
  const pressOnce = useGuardedPress(onPress);
  const pressTwice = useGuardedPress(onDoublePress);

  const tap = () => {
    if (!onDoublePress) return pressOnce();
    if (tapTimer.current === undefined) {
      tapTimer.current = setTimeout(() => {
        tapTimer.current = undefined;
        pressOnce();
      }, delay || 150);
      return;
    }
    clearTimeout(tapTimer.current);
    tapTimer.current = undefined;
    pressTwice();
  };
  return (
    <Pressable
      ref={ref}
      disabled={disabled}
      onPress={tap}
      onLongPress={onLongPress}
      style={({ pressed }) => pressed && { opacity: 0.75 }}
      {...(groupName && asGroup(groupName, !!(onPress ?? onDoublePress)))}
    >
      {/* Browsers report long presses on such a text to the elements around it. */}
      <LongPressAround value={disabled || Platform.OS === "web" ? undefined : onLongPress}>
        {children}
      </LongPressAround>
    </Pressable>
  );
}

/**
 * On phones, an accessible parent would hide the links inside it, and its label would replace its text. Android's screen
 * reader would press a focusable parent instead of a link that is the whole text.
 */
const asGroup = (name: string, isPressable: boolean): PressableProps =>
  Platform.OS === "web"
    ? { role: "group", "aria-label": name }
    : { accessible: false, focusable: isPressable };
