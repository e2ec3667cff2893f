import { useEffect, useRef, useState, type ReactNode } from "react";
import {
  Keyboard,
  Pressable,
  ScrollView,
  type StyleProp,
  StyleSheet,
  View,
  type ViewInstance,
  type ViewStyle,
} from "react-native";
import { useSafeAreaInsets } from "react-native-safe-area-context";

import { afterPaint } from "@/common/afterPaint";
import { Colors } from "@/constants/theme";
import type { ScreenProps } from "@/navigation/nav";

import { placePopover, POPOVER_GAP, type Box, type Size } from "./placePopover";

export interface PopoverProps {
  /** The view beside which the box is placed. */
  anchor: ViewInstance;
  children: ReactNode;
  close: () => void;
  color?: string;
  style?: StyleProp<ViewStyle>;
  /** Whether to shade everything except the anchor. */
  shadesSurroundings?: boolean;
}

/** In ms. By then, the keyboard has closed, and the list below has scrolled to its new end. */
const KEYBOARD_MS = 400;

/** A small box beside its anchor. A tap outside closes it. Opened by `askInPopover`. */
export default function Popover({
  anchor,
  children,
  close,
  color = Colors.onFill,
  style,
  shadesSurroundings = false,
}: ScreenProps<PopoverProps>) {
  const insets = useSafeAreaInsets();
  const root = useRef<ViewInstance>(null);
  const [measured, setMeasured] = useState<{ screen: Size; anchor: Box }>();
  const [box, setBox] = useState<Size>();

  const [measure] = useState(() => () => {
    if (!root.current) return;
    const screen = root.current.getBoundingClientRect();
    const { x, y, width, height } = anchor.getBoundingClientRect();
    setMeasured({ screen, anchor: { x: x - screen.x, y: y - screen.y, width, height } });
  });
  /** Measures twice: after the phone is rotated or the keyboard closes, the screen below needs a moment to adapt. */
  const remeasure = () => {
    measure();
    afterPaint(measure);
  };
  useEffect(() => {
    const subscription = Keyboard.addListener("keyboardDidHide", () => {
      measure();
      // Android reports this before the keyboard moves, and the anchor moves with it.
      setTimeout(measure, KEYBOARD_MS);
    });
    return () => subscription.remove();
  }, [measure]);

  const position = measured && box && placePopover(measured.anchor, box, measured.screen, insets);
  return (
    <View ref={root} style={styles.screen} onLayout={remeasure}>
      {shadesSurroundings && measured && <View style={[styles.shade, getShadeBorders(measured)]} />}
      <Pressable accessible={false} tabIndex={-1} style={StyleSheet.absoluteFill} onPress={close} />
      <View
        role="menu"
        onLayout={({ nativeEvent }) => setBox(nativeEvent.layout)}
        style={[
          styles.box,
          { backgroundColor: color },
          measured && {
            maxWidth: measured.screen.width - insets.left - insets.right - 2 * POPOVER_GAP,
            maxHeight: measured.screen.height - insets.top - insets.bottom - 2 * POPOVER_GAP,
          },
          position ? { top: position.top, left: position.left } : styles.unplaced,
        ]}
      >
        <ScrollView bounces={false} style={styles.content} contentContainerStyle={style}>
          {children}
        </ScrollView>
        {position?.arrow && (
          <View
            style={[
              styles.arrow,
              { left: position.arrowAt - ARROW },
              position.arrow === "top"
                ? { top: -ARROW, borderBottomColor: color, borderBottomWidth: ARROW }
                : { bottom: -ARROW, borderTopColor: color, borderTopWidth: ARROW },
            ]}
          />
        )}
      </View>
    </View>
  );
}

/** Returns borders that cover everything around the anchor. */
const getShadeBorders = ({ screen, anchor }: { screen: Size; anchor: Box }): ViewStyle => ({
  borderTopWidth: Math.max(0, anchor.y),
  borderLeftWidth: Math.max(0, anchor.x),
  borderRightWidth: Math.max(0, screen.width - anchor.x - anchor.width),
  borderBottomWidth: Math.max(0, screen.height - anchor.y - anchor.height),
});

const ARROW = 6;

const styles = StyleSheet.create({
  screen: { flex: 1 },
  shade: { ...StyleSheet.absoluteFill, borderColor: "rgba(0,0,0,0.12)" },
  box: { position: "absolute", borderRadius: 8, boxShadow: "0 4px 24px rgba(0, 0, 0, 0.16)" },
  unplaced: { top: 0, left: 0, opacity: 0 },
  content: { flexGrow: 0 },
  arrow: {
    position: "absolute",
    width: 0,
    height: 0,
    borderLeftWidth: ARROW,
    borderRightWidth: ARROW,
    borderLeftColor: "transparent",
    borderRightColor: "transparent",
  },
});
