import { useEffect, useState, type PropsWithChildren } from "react";
import { StyleSheet, type StyleProp, type ViewStyle } from "react-native";
import { KeyboardAvoidingView } from "react-native-keyboard-controller";

/** In ms. By then every screen has come to rest. */
const ARRIVAL = 600;

/** Fills its parent and ends where the keyboard begins, wherever on the screen the parent stands. */
export function KeyboardLayout({ children, style }: PropsWithChildren<{ style?: StyleProp<ViewStyle> }>) {
  // Its place on the screen can be read only when it is laid out, and while its screen still moves in it would be a
  // wrong one. So a hair's breadth of height comes later, and has it laid out again.
  const [hasArrived, setArrived] = useState(false);
  useEffect(() => {
    const timer = setTimeout(() => setArrived(true), ARRIVAL);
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
