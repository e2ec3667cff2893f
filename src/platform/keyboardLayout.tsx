import type { PropsWithChildren } from "react";
import type { StyleProp, ViewStyle } from "react-native";
import { KeyboardAvoidingView } from "react-native-keyboard-controller";

/** Fills its parent and ends where the keyboard begins, wherever on the screen the parent stands. */
export function KeyboardLayout({ children, style }: PropsWithChildren<{ style?: StyleProp<ViewStyle> }>) {
  return (
    <KeyboardAvoidingView behavior="padding" automaticOffset style={[{ flex: 1 }, style]}>
      {children}
    </KeyboardAvoidingView>
  );
}
