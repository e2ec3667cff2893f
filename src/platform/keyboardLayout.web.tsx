import type { PropsWithChildren } from "react";
import { View, type StyleProp, type ViewStyle } from "react-native";

/** Browsers make room for the keyboard themselves. */
export function KeyboardLayout({ children, style }: PropsWithChildren<{ style?: StyleProp<ViewStyle> }>) {
  return <View style={[{ flex: 1 }, style]}>{children}</View>;
}
