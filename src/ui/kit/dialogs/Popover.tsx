import type { ReactNode } from "react";
import {
  Pressable,
  StyleSheet,
  useWindowDimensions,
  View,
  type StyleProp,
  type ViewStyle,
} from "react-native";

import { Colors } from "@/constants/theme";
import { dismissSpecifiedModal } from "@/navigation/helpers";
import type { ScreenProps } from "@/navigation/nav";
import { useGuardedPress } from "@/ui/kit/buttons/useGuardedPress";

import type { LayoutMeasurement } from "./measures";

export interface PopoverProps {
  /** The box opens below it. */
  anchor: LayoutMeasurement;
  /** `close` runs what it is given once the box is gone: nothing may open over it. */
  render: (close: (then: () => void) => void) => ReactNode;
  style?: StyleProp<ViewStyle>;
}

const EDGE = 8;

/** A small box beside the control that opened it; a tap outside closes it. */
export default function Popover({ componentId, anchor, render, style }: ScreenProps<PopoverProps>) {
  const { width } = useWindowDimensions();
  const close = useGuardedPress((then?: () => void) => dismissSpecifiedModal(componentId).then(then));
  const place = {
    top: anchor.pageY + anchor.height + EDGE,
    right: Math.max(EDGE, width - anchor.pageX - anchor.width),
  };
  return (
    <View style={styles.screen}>
      <Pressable accessible={false} style={StyleSheet.absoluteFill} onPress={() => close()} />
      <View style={[styles.box, place, style]}>{render(close)}</View>
    </View>
  );
}

const styles = StyleSheet.create({
  screen: { flex: 1 },
  box: {
    position: "absolute",
    borderRadius: 8,
    backgroundColor: Colors.surface,
    boxShadow: "0 4px 24px rgba(0, 0, 0, 0.16)",
  },
});
