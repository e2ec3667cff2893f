import type { ReactNode } from "react";
import { Image, StyleSheet, View, type ImageRequireSource } from "react-native";

import { DefaultTheme } from "@/constants/theme";
import { Text, TextInput, type TextInputProps } from "@/platform/text";

interface Props extends TextInputProps {
  icon: ImageRequireSource;
  label: string;
  error?: string;
  /** At the right end. */
  children?: ReactNode;
}

export function Field({ icon, label, error, children, ...input }: Props) {
  return (
    <View>
      <View style={styles.head}>
        <Image source={icon} style={styles.icon} />
        <Text style={styles.label}>{label}</Text>
      </View>
      <View style={[styles.row, !!error && styles.wrong]}>
        <TextInput
          aria-label={label}
          autoCapitalize="none"
          autoCorrect={false}
          placeholderTextColor="#C9CDD4"
          style={styles.input}
          {...input}
        />
        {children}
      </View>
      {error && (
        <Text accessibilityRole="alert" style={styles.error}>
          {error}
        </Text>
      )}
    </View>
  );
}

const styles = StyleSheet.create({
  head: { flexDirection: "row", alignItems: "center", gap: 6 },
  icon: { width: 20, height: 20 },
  label: { fontSize: 14, lineHeight: 20, color: "#666666" },
  row: {
    height: 48,
    flexDirection: "row",
    alignItems: "center",
    gap: 12,
    borderBottomWidth: 1,
    borderColor: "#E5E6EB",
  },
  wrong: { borderColor: DefaultTheme.errorTextColor },
  input: {
    flex: 1,
    minWidth: 0,
    height: "100%",
    padding: 0,
    outlineWidth: 0,
    fontSize: 17,
    color: DefaultTheme.textColor,
  },
  error: { marginTop: 6, fontSize: 12, lineHeight: 18, color: DefaultTheme.errorTextColor },
});
