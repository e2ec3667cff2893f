import { useEffect, useState } from "react";
import { Animated, StyleSheet, View, type StyleProp, type ViewStyle } from "react-native";

interface Props {
  color: string;
  /** From 0 to 1. */
  progress: number;
  style?: StyleProp<ViewStyle>;
}

export function ProgressBar({ color, progress, style }: Props) {
  const [width, setWidth] = useState(0);
  const [shown] = useState(() => new Animated.Value(progress));
  useEffect(() => {
    const growth = Animated.timing(shown, {
      toValue: progress,
      duration: 200,
      useNativeDriver: true,
      isInteraction: false,
    });
    growth.start();
    return () => growth.stop();
  }, [shown, progress]);

  // The native driver cannot change a width: the bar is scaled around its middle and moved back to the left edge.
  const translateX = shown.interpolate({ inputRange: [0, 1], outputRange: [-width / 2, 0] });
  const scaleX = shown.interpolate({ inputRange: [0, 1], outputRange: [0.0001, 1] });
  return (
    <View
      accessibilityRole="progressbar"
      aria-valuenow={Math.round(progress * 100)}
      onLayout={({ nativeEvent }) => setWidth(nativeEvent.layout.width)}
      style={[styles.track, style]}
    >
      <Animated.View
        style={[styles.bar, { width, backgroundColor: color, transform: [{ translateX }, { scaleX }] }]}
      />
    </View>
  );
}

const styles = StyleSheet.create({
  track: {
    width: "100%",
    height: 4,
    borderRadius: 2,
    overflow: "hidden",
    backgroundColor: "rgba(0,0,0,0.1)",
  },
  bar: { height: 4 },
});
