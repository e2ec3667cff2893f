import { useEffect, useRef, useState, type RefObject } from "react";
import { Platform } from "react-native";

import { afterPaint } from "@/common/afterPaint";
import { getTree, makeSameScreenCheck, onNavigation } from "@/navigation/nav";
import type { TextInputRef } from "@/platform/text";

/**
 * For the `onBlur` of a field that sends its text when the user leaves it. A reminder that opens, or another window than
 * the browser's, takes the focus only for a while: the field gets it back, and what is half-written stays in it. Without
 * `waitsForWindow` the text is sent when the window is left: whoever closes it from there would lose it.
 */
export function useFieldBlur(
  input: RefObject<TextInputRef | null>,
  onLeave: () => void,
  waitsForWindow = true,
) {
  const [depth] = useState(() => getTree().layers.length);
  const [isHere] = useState(makeSameScreenCheck);
  const isCovered = useRef(false);
  useEffect(
    () =>
      onNavigation("disappeared", () => {
        if (!isCovered.current || getTree().layers.length > depth) return;
        isCovered.current = false;
        afterPaint(() => input.current?.focus());
      }),
    [input, depth],
  );
  return () => {
    // Phones hide the keyboard also for what the user opens himself, and with that he has left the field.
    isCovered.current = getTree().layers.length > depth && isHere();
    const isWindowLeft = waitsForWindow && Platform.OS === "web" && !document.hasFocus();
    if (!isCovered.current && !isWindowLeft) onLeave();
  };
}
