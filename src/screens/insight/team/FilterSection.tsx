import { useState, type ReactNode } from "react";
import { Pressable, StyleSheet, View } from "react-native";

import { Colors, Type } from "@/constants/theme";
import { Text } from "@/platform/text";
import { IconFont } from "@/ui/kit/icons/IconFont";

interface Props {
  /** The current value. */
  title: string;
  isWrong?: boolean;
  startsOpen?: boolean;
  children: ReactNode;
}

/** A filter that shows its current value, and its choices below when expanded. */
export function FilterSection({ title, isWrong, startsOpen = false, children }: Props) {
  const [isOpen, setOpen] = useState(startsOpen);
  return (
    <View style={styles.section}>
      <Pressable
        accessibilityRole="button"
        aria-expanded={isOpen}
        style={({ pressed }) => [styles.head, pressed && styles.pressed]}
        onPress={() => setOpen(!isOpen)}
      >
        <Text numberOfLines={1} style={[styles.title, isWrong && styles.wrong]}>
          {title}
        </Text>
        <IconFont name={isOpen ? "lower" : "choice"} size={16} color={Colors.hint} />
      </Pressable>
      {isOpen && children}
    </View>
  );
}

const styles = StyleSheet.create({
  section: { borderBottomWidth: StyleSheet.hairlineWidth, borderBottomColor: Colors.line },
  head: { minHeight: 52, paddingHorizontal: 16, flexDirection: "row", alignItems: "center", gap: 8 },
  pressed: { backgroundColor: Colors.pressed },
  title: { ...Type.body, flex: 1 },
  wrong: { color: Colors.danger },
});
