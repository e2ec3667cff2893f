import type { ReactNode } from "react";
import { Image, StyleSheet, View, type ImageRequireSource } from "react-native";

import { Colors, Type } from "@/constants/theme";
import { AlertText, Text, TextInput, type TextInputProps } from "@/platform/text";
import { hasScreenKeyboard } from "@/platform/textEntry";

interface Props extends TextInputProps {
  icon: ImageRequireSource;
  label: string;
  error?: string;
  /** Shown at the right end of the field. */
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
          // Only a field that keeps the focus gets it back after the message that a sign-in has failed.
          blurOnSubmit={hasScreenKeyboard()}
          placeholderTextColor={Colors.inactive}
          style={styles.input}
          {...input}
        />
        {children}
      </View>
      {!!error && <AlertText style={styles.error}>{error}</AlertText>}
    </View>
  );
}

const styles = StyleSheet.create({
  head: { flexDirection: "row", alignItems: "center", gap: 6 },
  icon: { width: 20, height: 20 },
  label: { ...Type.note, lineHeight: 20 },
  row: {
    height: 48,
    flexDirection: "row",
    alignItems: "center",
    gap: 12,
    borderBottomWidth: 1,
    borderColor: Colors.line,
  },
  wrong: { borderColor: Colors.danger },
  input: { ...Type.row, flex: 1, minWidth: 0, height: "100%", padding: 0, outlineWidth: 0 },
  error: { marginTop: 6, fontSize: 12, lineHeight: 18, color: Colors.danger },
});
