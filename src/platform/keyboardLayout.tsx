import { useEffect, useState, type PropsWithChildren } from "react";
import { StyleSheet, type StyleProp, type ViewStyle } from "react-native";
import { KeyboardAvoidingView } from "react-native-keyboard-controller";

/** In ms. By then, every screen has finished its transition. */
const TRANSITION_MS = 600;

/** Fills its parent and ends where the keyboard begins, wherever the parent is on the screen. */
export function KeyboardLayout({ children, style }: PropsWithChildren<{ style?: StyleProp<ViewStyle> }>) {
  // The view measures its place on the screen only during layout, and the place would be wrong while the screen is
  // still moving in. Removing a hairline of margin later triggers another layout.
  const [hasArrived, setArrived] = useState(false);
  useEffect(() => {
    const timer = setTimeout(() => setArrived(true), TRANSITION_MS);
    return () => clearTimeout(timer);
  }, []);
  return (
    <KeyboardAvoidingView
      behavior="padding"
      automaticOffset={hasArrived}
      style={[{ flex: 1, marginBottom: hasArrived ? 0 : StyleSheet.hairlineWidth }, style]}
    >
      {children}
    </KeyboardAvoidingView>
  );
}
