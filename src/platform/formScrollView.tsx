import type { Ref } from "react";
import type { ScrollViewInstance, ScrollViewProps } from "react-native";
import { KeyboardAwareScrollView, type KeyboardAwareScrollViewRef } from "react-native-keyboard-controller";

export type FormScrollViewProps = ScrollViewProps & { ref?: Ref<ScrollViewInstance> };

/** Keeps the focused field above the keyboard. Buttons can be tapped while the keyboard is open. */
export function FormScrollView({ ref, ...props }: FormScrollViewProps) {
  return (
    <KeyboardAwareScrollView
      ref={ref as Ref<KeyboardAwareScrollViewRef>}
      bounces={false}
      bottomOffset={24}
      keyboardShouldPersistTaps="handled"
      {...props}
    />
  );
}
