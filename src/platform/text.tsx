import type { ComponentProps, Ref } from "react";
import {
  Platform,
  StyleSheet,
  Text as NativeText,
  TextInput as NativeTextInput,
  type GestureResponderEvent,
} from "react-native";

export type TextProps = ComponentProps<typeof NativeText>;
export type TextInputRef = NativeTextInput;
export type TextInputProps = ComponentProps<typeof NativeTextInput> & { ref?: Ref<TextInputRef> };

const { base, input } = StyleSheet.create({
  // Android's makers replace the system font; Roboto keeps the layout the same on all of them.
  base: Platform.OS === "android" ? { fontFamily: "Roboto" } : {},
  // The cursor shows the focus. Browsers would draw a frame too, as long as the line's style is their own.
  input: { outlineStyle: "solid", outlineWidth: 0 },
});

/** The only text of the app: layouts are drawn for fixed sizes, so the phone's font scaling is off. */
export function Text({ style, onLongPress, ...props }: TextProps) {
  return (
    <NativeText allowFontScaling={false} style={[base, style]} {...toLongPress(onLongPress)} {...props} />
  );
}

/** Browsers tell of a long press on a text only by asking for the context menu. */
function toLongPress(onLongPress: TextProps["onLongPress"]): TextProps {
  if (!onLongPress || Platform.OS !== "web") return { onLongPress };
  const onContextMenu = (event: GestureResponderEvent) => {
    event.preventDefault();
    onLongPress(event);
  };
  return { onContextMenu } as TextProps;
}

export function TextInput({ style, ...props }: TextInputProps) {
  return <NativeTextInput allowFontScaling={false} style={[base, input, style]} {...props} />;
}
