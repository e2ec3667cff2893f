import type { TextInputKeyPressEvent, ViewProps } from "react-native";

import { hasMouse } from "./pointer";
import type { TextInputRef } from "./text";

export const keepFocus = { onMouseDown: (event: Event) => event.preventDefault() } as ViewProps;

export const hasScreenKeyboard = () => !hasMouse();

export const isInterrupted = (field: TextInputRef | null) =>
  hasMouse() && (!document.hasFocus() || !!(field as unknown as Element | null)?.closest("[inert]"));

export function isHardwareEnter({ nativeEvent }: TextInputKeyPressEvent): boolean {
  const { key, code, shiftKey, isComposing, keyCode } = nativeEvent as unknown as KeyboardEvent;
  // Key code 229 means that the input method gets the key, as the end of a syllable. On-screen keyboards have no
  // `code`.
  return key === "Enter" && code !== "" && !shiftKey && !isComposing && keyCode !== 229;
}

export const onKeyboardHidden = () => () => {};
