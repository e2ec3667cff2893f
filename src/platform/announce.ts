import { useEffect } from "react";
import { AccessibilityInfo } from "react-native";

/** Has screen readers say what their user is not reading at the moment. */
export const announce = (text: string) =>
  AccessibilityInfo.announceForAccessibilityWithOptions(text, { queue: true });

/** Says what an element with the role "alert" shows; browsers do so by themselves. */
export const useAlert = (text: string) => useEffect(() => announce(text), [text]);
