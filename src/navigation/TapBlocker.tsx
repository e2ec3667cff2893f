import { useEffect, useState } from "react";
import { StyleSheet, View } from "react-native";

/** For a moment after each closing, when `steps` falls: the second of two quick taps must not hit what lay below. */
export function TapBlocker({ steps }: { steps: number }) {
  const [previous, setPrevious] = useState(steps);
  const [up, setUp] = useState(false);
  if (previous !== steps) {
    setPrevious(steps);
    setUp(steps < previous);
  }
  useEffect(() => {
    if (!up) return;
    const timer = setTimeout(() => setUp(false), 300);
    return () => clearTimeout(timer);
  }, [up, steps]);
  return up && <View style={StyleSheet.absoluteFill} />;
}
