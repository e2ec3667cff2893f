import {
  AppState,
  Keyboard,
  Platform,
  TextInput,
  type TextInputKeyPressEvent,
  type ViewProps,
} from "react-native";

import { getAppState } from "./appState";
import type { TextInputRef } from "./text";

/** For controls that act on the text of a field: pressing them leaves the focus, and the keyboard, in the field. */
export const keepFocus: ViewProps = {};

/** For what the user looks at while writing: with a mouse, pressing it leaves the focus in the field. */
export const keepFocusAtDesk = (): object => ({});

/** Whether a field that gets the focus opens a keyboard on the screen. */
export const hasScreenKeyboard = () => true;

/** Puts the cursor behind the text of a field that opens with its screen. */
export const startTyping = (_field: TextInputRef | null) => {};

/** Passes on characters, "Backspace" and "Escape" typed while no field has the focus. Phones have no such keys. */
export const watchStrayKeys =
  (_onKey: (key: string) => void): (() => void) =>
  () => {};

/** Whether a field has lost the focus only until another window or screen is left. Phones also hide the keyboard then. */
export const isInterrupted = (_field: TextInputRef | null) => false;

/**
 * Whether Enter was pressed without Shift on a hardware keyboard. Phones cannot distinguish it from the on-screen
 * keyboard, where Enter inserts a line break.
 */
export const isHardwareEnter = (_event: TextInputKeyPressEvent): boolean => false;

/**
 * Calls the listener when the user has hidden the keyboard, with true if that was by leaving the app. On Android, the back
 * button and a key of the keyboard hide it, but the field keeps the focus. A keyboard that starts anew, or that is replaced
 * by another one, is only hidden for a moment, so it must be hidden for `delay` ms.
 */
export function onKeyboardHidden(listener: (isAppLeft: boolean) => void, delay = 300): () => void {
  if (Platform.OS !== "android") return () => {};
  // The app stays active while the user reads a notification, or uses another app on a split screen.
  let hasFocus = true;
  const subscriptions = [
    AppState.addEventListener("blur", () => (hasFocus = false)),
    AppState.addEventListener("focus", () => (hasFocus = true)),
    Keyboard.addListener("keyboardDidHide", () => {
      const isAppLeft = getAppState() !== "active";
      const field = TextInput.State.currentlyFocusedInput();
      setTimeout(() => {
        // A field that the user has entered in the meantime may still wait for its keyboard.
        const isSameField = TextInput.State.currentlyFocusedInput() === field;
        if (isSameField && !Keyboard.isVisible()) listener(isAppLeft || !hasFocus);
      }, delay);
    }),
  ];
  return () => subscriptions.forEach((subscription) => subscription.remove());
}
