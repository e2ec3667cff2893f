import { StyleSheet } from "react-native";

import { Colors, Type } from "@/constants/theme";

/** The shared styles of all dialogs. */
export const dialogStyles = StyleSheet.create({
  backdrop: {
    flex: 1,
    alignItems: "center",
    justifyContent: "center",
    padding: 32,
    backgroundColor: Colors.backdrop,
  },
  card: {
    width: "100%",
    maxWidth: 320,
    borderRadius: 12,
    overflow: "hidden",
    backgroundColor: Colors.surface,
  },
  title: { ...Type.row, lineHeight: 24, fontWeight: "600", textAlign: "center" },
  pressed: { backgroundColor: Colors.pressed },
  label: { fontSize: 16 },
});
