import { useEffect, useRef, useState, type RefObject } from "react";
import { Platform } from "react-native";

import { afterPaint } from "@/common/afterPaint";
import { getTree, onNavigation } from "@/navigation/nav";
import type { TextInputRef } from "@/platform/text";

/**
 * For the `onBlur` of a field that sends its text when the user leaves it. A reminder that opens, or another window than
 * the browser's, takes the focus only for a while: the field gets it back, and what is half-written stays in it.
 */
export function useFieldLeft(input: RefObject<TextInputRef | null>, onLeave: () => void) {
  const [depth] = useState(() => getTree().layers.length);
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
    isCovered.current = getTree().layers.length > depth;
    const isWindowLeft = Platform.OS === "web" && !document.hasFocus();
    if (!isCovered.current && !isWindowLeft) onLeave();
  };
}
