import type { TextInputKeyPressEvent, ViewProps } from "react-native";

export const keepFocus = { onMouseDown: (event: Event) => event.preventDefault() } as ViewProps;

export function isHardwareEnter({ nativeEvent }: TextInputKeyPressEvent): boolean {
  const { key, code, shiftKey, isComposing, keyCode } = nativeEvent as unknown as KeyboardEvent;
  // With 229 the key goes to the input method, which takes it as the end of a syllable; keyboards on the screen
  // have no `code`.
  return key === "Enter" && code !== "" && !shiftKey && !isComposing && keyCode !== 229;
}
