import { useEffect, useState, type PropsWithChildren } from "react";
import type { StyleProp, ViewStyle } from "react-native";
import { KeyboardAvoidingView } from "react-native-keyboard-controller";

/** In ms. By then every screen has come to rest. */
const ARRIVAL = 600;

/** Fills its parent and ends where the keyboard begins, wherever on the screen the parent stands. */
export function KeyboardLayout({ children, style }: PropsWithChildren<{ style?: StyleProp<ViewStyle> }>) {
  // Its place is read when it is laid out, which is while its screen still moves in. One point more of height later
  // has it read again.
  const [hasArrived, setArrived] = useState(false);
  useEffect(() => {
    const timer = setTimeout(() => setArrived(true), ARRIVAL);
    return () => clearTimeout(timer);
  }, []);
  return (
    <KeyboardAvoidingView
      behavior="padding"
      automaticOffset
      style={[{ flex: 1, marginBottom: hasArrived ? 0 : 1 }, style]}
    >
      {children}
    </KeyboardAvoidingView>
  );
}
