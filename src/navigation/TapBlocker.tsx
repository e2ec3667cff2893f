import { useEffect, useState } from "react";
import { StyleSheet, View } from "react-native";

/**
 * Blocks touches for a moment when `steps` falls, which means that a screen or dialog has closed. The second tap of a
 * double tap must not hit what is below.
 */
export function TapBlocker({ steps }: { steps: number }) {
  const [previous, setPrevious] = useState(steps);
  const [isBlocking, setIsBlocking] = useState(false);
  if (previous !== steps) {
    setPrevious(steps);
    setIsBlocking(steps < previous);
  }
  useEffect(() => {
    if (!isBlocking) return;
    const timer = setTimeout(() => setIsBlocking(false), 300);
    return () => clearTimeout(timer);
  }, [isBlocking, steps]);
  return isBlocking && <View style={StyleSheet.absoluteFill} />;
}
