import type { TextInputKeyPressEvent, ViewProps } from "react-native";

/** For controls that act on the text of a field: pressing them leaves the focus, and the keyboard, in the field. */
export const keepFocus: ViewProps = {};

/**
 * Whether Enter was pressed without Shift on a hardware keyboard. Phones cannot distinguish it from the on-screen
 * keyboard, where Enter inserts a line break.
 */
export const isHardwareEnter = (_event: TextInputKeyPressEvent): boolean => false;
