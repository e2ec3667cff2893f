import type { PropsWithChildren } from "react";
import { StyleSheet, View } from "react-native";

import { Colors, ElementColors, Type } from "@/constants/theme";

interface Props {
  /** Whether the box has the color of the user's own posts. */
  own: boolean;
  /** Whether to omit the box, as in search results. */
  bare: boolean;
  /** When omitted, the box is as wide as its content. */
  width?: number;
}

/** The colored box around the content of a message. */
export function Bubble({ own, bare, width, children }: PropsWithChildren<Props>) {
  return <View style={[{ width }, !bare && [styles.bubble, own && styles.own]]}>{children}</View>;
}

const styles = StyleSheet.create({
  bubble: {
    paddingHorizontal: 12,
    paddingVertical: 13,
    borderRadius: 6,
    overflow: "hidden",
    backgroundColor: Colors.panel,
  },
  own: { backgroundColor: ElementColors.ownPost },
});

/** The style of the text in a bubble. */
export const messageText = { ...Type.row, lineHeight: 24 };
