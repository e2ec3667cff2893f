import { Pressable, StyleSheet, View } from "react-native";
import { useSafeAreaInsets } from "react-native-safe-area-context";

import { Colors, Type } from "@/constants/theme";
import type { Answer } from "@/navigation/askFor";
import type { ScreenProps } from "@/navigation/nav";
import { Text } from "@/platform/text";

interface Props {
  answer: Answer<boolean>;
  topTitle: string;
  topDescription: string;
  /** The question to agree to. When omitted, the page only explains and has no buttons. */
  apply?: string;
}

/** Explains why the app needs the camera or the album, before the system asks for the permission. */
export default function Apply({ answer, topTitle, topDescription, apply }: ScreenProps<Props>) {
  const insets = useSafeAreaInsets();
  return (
    <View style={[styles.page, { paddingTop: insets.top + 16, paddingBottom: insets.bottom + 24 }]}>
      <View style={[styles.card, styles.reason]}>
        <Text style={Type.row}>{topTitle}</Text>
        <Text style={Type.note}>{topDescription}</Text>
      </View>
      {apply && (
        <View style={styles.card}>
          <Text style={styles.question}>{apply}</Text>
          <View style={styles.buttons}>
            {[false, true].map((agrees) => (
              <Pressable
                key={String(agrees)}
                accessibilityRole="button"
                onPress={() => answer.submit(agrees)}
                style={({ pressed }) => [styles.button, !agrees && styles.first, pressed && styles.pressed]}
              >
                <Text style={agrees ? styles.agree : Type.row}>{agrees ? "同意" : "拒绝"}</Text>
              </Pressable>
            ))}
          </View>
        </View>
      )}
    </View>
  );
}

const styles = StyleSheet.create({
  page: {
    flex: 1,
    justifyContent: "space-between",
    paddingHorizontal: 16,
    backgroundColor: "rgba(0,0,0,0.45)",
  },
  card: { borderRadius: 12, overflow: "hidden", backgroundColor: Colors.surface },
  reason: { padding: 16, gap: 8 },
  question: { ...Type.row, padding: 24, textAlign: "center" },
  buttons: { flexDirection: "row", borderTopWidth: StyleSheet.hairlineWidth, borderTopColor: Colors.line },
  button: { flex: 1, alignItems: "center", paddingVertical: 14 },
  first: { borderRightWidth: StyleSheet.hairlineWidth, borderRightColor: Colors.line },
  pressed: { backgroundColor: Colors.pressed },
  agree: { ...Type.row, color: Colors.primary },
});
