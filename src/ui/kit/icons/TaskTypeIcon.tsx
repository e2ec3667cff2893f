import { StyleSheet } from "react-native";

import { Text } from "@/platform/text";

import glyphs from "@assets/fonts/taskTypeIcon.json";

import { IconFont } from "./IconFont";

interface Props {
  /** The icon name of the task type, as the service gives it. */
  name: string;
  size?: number;
  color?: string;
}

const codePoints: Record<string, number | undefined> = glyphs;

export function TaskTypeIcon({ name, size, color }: Props) {
  const codePoint = codePoints[`icon-${name}`];
  if (!codePoint) return <IconFont name="renwuleixing" size={size} color={color} />;
  return (
    <Text aria-hidden selectable={false} style={[{ fontSize: size, color }, styles.font]}>
      {String.fromCodePoint(codePoint)}
    </Text>
  );
}

const styles = StyleSheet.create({ font: { fontFamily: "taskTypeIcon" } });
