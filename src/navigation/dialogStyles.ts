import { StyleSheet } from "react-native";

import { DefaultTheme } from "@/constants/theme";

/** What all dialogs look like, whoever draws them. */
export const dialogStyles = StyleSheet.create({
  backdrop: {
    flex: 1,
    alignItems: "center",
    justifyContent: "center",
    padding: 32,
    backgroundColor: "rgba(0, 0, 0, 0.45)",
  },
  card: { width: "100%", maxWidth: 320, borderRadius: 12, overflow: "hidden", backgroundColor: "#fff" },
  title: {
    fontSize: 17,
    lineHeight: 24,
    fontWeight: "600",
    textAlign: "center",
    color: DefaultTheme.textColor,
  },
  pressed: { backgroundColor: "#F2F3F5" },
  label: { fontSize: 16 },
});
