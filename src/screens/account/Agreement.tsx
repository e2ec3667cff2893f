import type { ReactNode } from "react";
import { Pressable, StyleSheet, View } from "react-native";

import { Colors } from "@/constants/theme";
import { Text } from "@/platform/text";
import { IconFont } from "@/ui/kit/icons/IconFont";

interface Props {
  isChecked: boolean;
  onToggle: () => void;
  /** The size of the checkbox. */
  size?: number;
  /** Links to the agreements. */
  children: ReactNode;
}

/** The consent checkbox that the user has to tick before continuing. */
export function Agreement({ isChecked, onToggle, size = 18, children }: Props) {
  return (
    <View style={styles.row}>
      <Pressable
        accessibilityRole="checkbox"
        accessibilityLabel="我已阅读并同意"
        aria-checked={isChecked}
        hitSlop={12}
        onPress={onToggle}
      >
        <IconFont name={isChecked ? "radiobox1" : "radiobox0"} size={size} color={Colors.primary} />
      </Pressable>
      <Text style={styles.text}>
        <Text onPress={onToggle}>我已阅读并同意</Text>
        {children}
      </Text>
    </View>
  );
}

const styles = StyleSheet.create({
  row: { flexDirection: "row", alignItems: "center", justifyContent: "center", gap: 6 },
  text: { flexShrink: 1, fontSize: 13, lineHeight: 20, color: Colors.textWeak },
});
