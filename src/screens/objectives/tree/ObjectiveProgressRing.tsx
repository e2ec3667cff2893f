import { memo } from "react";
import { StyleSheet, View, type StyleProp, type ViewStyle } from "react-native";
import Svg, { Circle } from "react-native-svg";

import { Text } from "@/platform/text";

interface Props {
  percentage?: number;
  size?: number;
  color?: string;
  style?: StyleProp<ViewStyle>;
}

const RADIUS = 42;
const CIRCUMFERENCE = 2 * Math.PI * RADIUS;

export const ObjectiveProgressRing = memo(function ObjectiveProgressRing({
  percentage = 0,
  size = 40,
  color,
  style,
}: Props) {
  const circleProps = { cx: 50, cy: 50, r: RADIUS, strokeWidth: 12, stroke: color, fill: "none" };
  const arcLength = (Math.min(percentage, 100) / 100) * CIRCUMFERENCE;
  const text = String(percentage);
  return (
    <View style={[{ width: size, height: size }, style]}>
      <Svg width={size} height={size} viewBox="0 0 100 100">
        <Circle {...circleProps} strokeOpacity={0.2} />
        {color && arcLength > 0 && (
          <Circle
            {...circleProps}
            strokeLinecap="round"
            strokeDasharray={[arcLength, CIRCUMFERENCE]}
            // Starts the arc at the top.
            transform="rotate(-90 50 50)"
          />
        )}
      </Svg>
      <Text
        numberOfLines={1}
        style={[
          styles.text,
          // Shrinks long numbers, so that they fit into the ring.
          { color, lineHeight: size, fontSize: (size * Math.min(37, 108 / text.length)) / 100 },
        ]}
      >
        {text}
      </Text>
    </View>
  );
});

const styles = StyleSheet.create({
  text: { ...StyleSheet.absoluteFill, fontWeight: "600", textAlign: "center" },
});
