import type { TextInputKeyPressEvent, ViewProps } from "react-native";

import { hasMouse } from "./pointer";
import { isTyping, type TextInputRef } from "./text";

export const keepFocus = { onMouseDown: (event: Event) => event.preventDefault() } as ViewProps;

export const keepFocusAtDesk = () => (hasMouse() ? keepFocus : {});

export const hasScreenKeyboard = () => !hasMouse();

export function startTyping(input: TextInputRef | null) {
  const field = input as unknown as HTMLTextAreaElement | null;
  // The browser must not scroll to a screen that is still sliding in.
  field?.focus({ preventScroll: true });
  field?.setSelectionRange(field.value.length, field.value.length);
}

export function watchStrayKeys(onKey: (key: string) => void) {
  const handleKey = (event: KeyboardEvent) => {
    const { key, ctrlKey, metaKey, target } = event;
    // The space bar presses the button that has the focus.
    const isPress = key === " " && (target as HTMLElement).tabIndex >= 0;
    const isText = key.length === 1 && !isPress && !ctrlKey && !metaKey;
    if (isTyping() || !(isText || key === "Backspace" || key === "Escape")) return;
    event.preventDefault();
    onKey(key);
  };
  window.addEventListener("keydown", handleKey);
  return () => window.removeEventListener("keydown", handleKey);
}

export const isInterrupted = (field: TextInputRef | null) =>
  hasMouse() && (!document.hasFocus() || !!(field as unknown as Element | null)?.closest("[inert]"));

export function isHardwareEnter({ nativeEvent }: TextInputKeyPressEvent): boolean {
  const { key, code, shiftKey, isComposing, keyCode } = nativeEvent as unknown as KeyboardEvent;
  // Key code 229 means that the input method gets the key, as the end of a syllable. On-screen keyboards have no
  // `code`.
  return key === "Enter" && code !== "" && !shiftKey && !isComposing && keyCode !== 229;
}

export const onKeyboardHidden = () => () => {};
