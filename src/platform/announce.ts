import { useEffect } from "react";
import { AccessibilityInfo } from "react-native";

/** Makes screen readers speak a text after what they are reading. */
export const announce = (text: string) =>
  AccessibilityInfo.announceForAccessibilityWithOptions(text, { queue: true });

/** Makes screen readers speak the text of an element with the role "alert", which only browsers do by themselves. */
export const useAlert = (text: string) => useEffect(() => announce(text), [text]);

/** Whether the phone's screen reader is on. Browsers do not tell. */
export const isScreenReaderOn = () => AccessibilityInfo.isScreenReaderEnabled();
