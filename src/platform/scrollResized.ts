import { Platform } from "react-native";

import { afterPaint } from "@/common/afterPaint";

/**
 * Scrolls content that the current render resizes. Android scrolls before it resizes the content, and so stops at the old
 * end of it. Then a second call is needed.
 */
export function scrollResized(scroll: () => void) {
  scroll();
  if (Platform.OS === "android") afterPaint(scroll);
}
