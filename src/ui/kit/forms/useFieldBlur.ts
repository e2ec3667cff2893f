import { useEffect, useRef, useState, type RefObject } from "react";
import { Platform } from "react-native";

import { afterPaint } from "@/common/afterPaint";
import { SECOND } from "@/constants/general";
import { getTree, makeSameScreenCheck, onNavigation } from "@/navigation/nav";
import { isTyping, type TextInputRef } from "@/platform/text";
import { onKeyboardHidden } from "@/platform/textEntry";

/**
 * Returns the `onBlur` handler of a field that sends its text when the user leaves it. `onLeave` is not called when a
 * reminder opens or the browser window loses focus: the field gets the focus back and keeps its half-written text. Set
 * `waitsForWindow` to false to call `onLeave` when the window loses focus, so that closing the window loses no text.
 */
export function useFieldBlur(
  input: RefObject<TextInputRef | null>,
  onLeave: () => void,
  waitsForWindow = true,
) {
  const [depth] = useState(() => getTree().layers.length);
  const [isSameScreen] = useState(makeSameScreenCheck);
  const isCovered = useRef(false);
  useEffect(
    () =>
      onNavigation("disappeared", () => {
        if (!isCovered.current || getTree().layers.length > depth) return;
        isCovered.current = false;
        // By then, the user may be typing in another field.
        afterPaint(() => isTyping() || input.current?.focus());
      }),
    [input, depth],
  );
  // Without a blur, the text would only be sent when the screen closes, or never, if the phone ends the app before.
  // Another keyboard, such as one for dictation, may take more than a second to start.
  useEffect(() => onKeyboardHidden((isAppLeft) => isAppLeft || input.current?.blur(), 2 * SECOND), [input]);
  return () => {
    // Phones also hide the keyboard when the user opens another screen. Then the user has left the field.
    isCovered.current = getTree().layers.length > depth && isSameScreen();
    const isWindowLeft = waitsForWindow && Platform.OS === "web" && !document.hasFocus();
    if (!isCovered.current && !isWindowLeft) onLeave();
  };
}
