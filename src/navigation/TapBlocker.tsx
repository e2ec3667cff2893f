import { useEffect, useState } from "react";
import { StyleSheet, View } from "react-native";

/** Blocks touches for a moment when `steps` falls: a double tap that closes something must not hit what is below. */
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
