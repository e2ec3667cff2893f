import { Platform, StyleSheet } from "react-native";

import { Colors, Type } from "@/constants/theme";

/** Styles that differ from the surrounding text, by kind of node. */
export const textStyles = StyleSheet.create({
  codeBlock: {
    ...Type.note,
    lineHeight: 20,
    color: Colors.text,
    fontFamily: Platform.select({ ios: "Menlo", default: "monospace" }),
  },
  error: { color: Colors.danger },
  link: { color: Colors.link },
});

export const blockStyles = StyleSheet.create({
  adjacentParagraph: { marginTop: 12 },
  quoteBlockIcon: { color: Colors.icon },
});
