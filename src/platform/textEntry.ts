import type { TextInputKeyPressEvent, ViewProps } from "react-native";

/** For controls that act on the text of a field: a press on them leaves the focus, and the keyboard, where it is. */
export const keepFocus: ViewProps = {};

/** Enter without Shift on a real keyboard. Phones don't tell it from the one on the screen, which breaks the line. */
export const isHardwareEnter = (_event: TextInputKeyPressEvent): boolean => false;
