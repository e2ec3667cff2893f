import { Platform, StyleSheet, type TextStyle } from "react-native";

import { Colors, Type } from "@/constants/theme";

/** The rows of a checklist, those of the field for a new step included. */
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
  /** Wraps where it will when the mark for its removal is there. */
  unsent: { marginRight: 28 },
  done: { color: Colors.textWeak, textDecorationLine: "line-through" },
});
