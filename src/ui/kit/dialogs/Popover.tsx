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
  anchorStandsOut?: boolean;
}

/** A small box beside its anchor. A tap outside closes it. Opened by `askInPopover`. */
export default function Popover({
  anchor,
  children,
  close,
  color = Colors.onFill,
  style,
  anchorStandsOut = false,
}: ScreenProps<PopoverProps>) {
  const insets = useSafeAreaInsets();
  const root = useRef<ViewInstance>(null);
  const [around, setAround] = useState<{ screen: Size; anchor: Box }>();
  const [box, setBox] = useState<Size>();

  const [look] = useState(() => () => {
    if (!root.current) return;
    const screen = root.current.getBoundingClientRect();
    const { x, y, width, height } = anchor.getBoundingClientRect();
    setAround({ screen, anchor: { x: x - screen.x, y: y - screen.y, width, height } });
  });
  /** Measures twice: after the phone is rotated or the keyboard closes, the screen below needs a moment to adapt. */
  const remeasure = () => {
    look();
    afterPaint(look);
  };
  useEffect(() => {
    const hidden = Keyboard.addListener("keyboardDidHide", look);
    return () => hidden.remove();
  }, [look]);

  const place = around && box && placePopover(around.anchor, box, around.screen, insets);
  return (
    <View ref={root} style={styles.screen} onLayout={remeasure}>
      {anchorStandsOut && around && <View style={[styles.shade, frame(around)]} />}
      <Pressable accessible={false} tabIndex={-1} style={StyleSheet.absoluteFill} onPress={close} />
      <View
        role="menu"
        onLayout={({ nativeEvent }) => setBox(nativeEvent.layout)}
        style={[
          styles.box,
          { backgroundColor: color },
          around && {
            maxWidth: around.screen.width - insets.left - insets.right - 2 * POPOVER_GAP,
            maxHeight: around.screen.height - insets.top - insets.bottom - 2 * POPOVER_GAP,
          },
          place ? { top: place.top, left: place.left } : styles.unplaced,
        ]}
      >
        <ScrollView bounces={false} style={styles.content} contentContainerStyle={style}>
          {children}
        </ScrollView>
        {place?.arrow && (
          <View
            style={[
              styles.arrow,
              { left: place.arrowAt - ARROW },
              place.arrow === "top"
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
const frame = ({ screen, anchor }: { screen: Size; anchor: Box }): ViewStyle => ({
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
