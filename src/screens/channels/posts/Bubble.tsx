import type { PropsWithChildren } from "react";
import { StyleSheet, View } from "react-native";

import { Colors, Marks, Type } from "@/constants/theme";

interface Props {
  /** In the colour of the user's own posts. */
  own: boolean;
  /** In search results what was said stands by itself. */
  bare: boolean;
  /** As wide as its content unless given. */
  width?: number;
}

/** The coloured box around what somebody wrote. */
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
  own: { backgroundColor: Marks.ownPost },
});

/** The text in a bubble. */
export const messageText = { ...Type.row, lineHeight: 24 };
