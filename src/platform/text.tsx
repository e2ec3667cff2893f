import type { ComponentProps, Ref } from "react";
import { Platform, StyleSheet, Text as NativeText, TextInput as NativeTextInput } from "react-native";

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
export function Text({ style, ...props }: TextProps) {
  return <NativeText allowFontScaling={false} style={[base, style]} {...props} />;
}

export function TextInput({ style, ...props }: TextInputProps) {
  return <NativeTextInput allowFontScaling={false} style={[base, input, style]} {...props} />;
}
