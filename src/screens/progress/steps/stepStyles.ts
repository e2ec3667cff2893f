import { Platform, StyleSheet, type TextStyle } from "react-native";

import { Colors, Type } from "@/constants/theme";

/** Styles for the rows of a checklist, including the field for a new step. */
export const stepStyles = StyleSheet.create({
  row: { paddingHorizontal: 16, paddingVertical: 12, flexDirection: "row", gap: 12 },
  /** As high as the first line of the text. */
  mark: { height: 24, justifyContent: "center" },
  text: {
    ...Type.row,
    flex: 1,
    padding: 0,
    lineHeight: 24,
    textAlignVertical: "top",
    ...(Platform.OS === "web" && ({ wordBreak: "break-word" } as TextStyle)),
  },
  /** Leaves space for the remove button, so that the text wraps in the same way before and after the button appears. */
  unsent: { marginRight: 28 },
  done: { color: Colors.textWeak, textDecorationLine: "line-through" },
});
