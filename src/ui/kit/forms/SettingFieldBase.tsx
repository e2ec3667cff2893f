import type { ReactNode } from "react";
import { Pressable, StyleSheet, View, type Role, type StyleProp, type ViewStyle } from "react-native";

import { changeOpacity } from "@/common/colors";
import { TopBar } from "@/constants/general";
import { Colors, Type } from "@/constants/theme";
import { AlertText, Text } from "@/platform/text";

/** The props that all fields with a label above their content share. */
export interface SettingFieldProps {
  label: string;
  /** Shown at the right end of the label's line. */
  extraLabel?: ReactNode;
  /** Whether the field can stay empty. Otherwise its label is marked with an asterisk. */
  optional?: boolean;
  errorText?: string;
  /** Shows the field on a gray background. */
  disabled?: boolean;
  extraContentStyle?: StyleProp<ViewStyle>;
  style?: StyleProp<ViewStyle>;
}

interface Props extends SettingFieldProps {
  /** Called when any part of the field is pressed. */
  onPress?: () => void;
  /** "button", or undefined if the field contains controls of its own. */
  role?: Role;
  children?: ReactNode;
}

/** A field with a label above, underlined content, and an error below. Its height is the same without an error. */
export function SettingFieldBase({
  label,
  extraLabel,
  optional = false,
  errorText,
  disabled = false,
  extraContentStyle,
  style,
  onPress,
  role,
  children,
}: Props) {
  const field = (
    <>
      <View style={styles.labels}>
        <Text style={styles.label}>
          {label}
          {!optional && <Text style={styles.error}> *</Text>}
        </Text>
        {extraLabel}
      </View>
      <View
        style={[styles.content, extraContentStyle, !!errorText && styles.wrong, disabled && styles.disabled]}
      >
        {children}
      </View>
      <View style={styles.errorLine}>
        {!!errorText && (
          <AlertText numberOfLines={1} style={[styles.errorText, styles.error]}>
            {errorText}
          </AlertText>
        )}
      </View>
    </>
  );
  if (!onPress) return <View style={[styles.field, style]}>{field}</View>;
  return (
    <Pressable role={role} accessible={role !== undefined} onPress={onPress} style={[styles.field, style]}>
      {field}
    </Pressable>
  );
}

const styles = StyleSheet.create({
  field: { paddingTop: 12, paddingHorizontal: TopBar.PaddingHorizontal },
  labels: { flexDirection: "row", alignItems: "center", justifyContent: "space-between" },
  label: { ...Type.body, flexShrink: 1, lineHeight: 22 },
  content: { marginTop: 12, borderBottomWidth: 1, borderBottomColor: Colors.line },
  wrong: { borderBottomColor: Colors.danger },
  // The background extends beyond the text on all sides, while the text stays aligned with the other fields.
  disabled: {
    marginTop: 4,
    paddingTop: 8,
    marginHorizontal: -8,
    paddingHorizontal: 8,
    borderTopLeftRadius: 4,
    borderTopRightRadius: 4,
    backgroundColor: changeOpacity(Colors.text, 0.1),
  },
  errorLine: { height: 20, justifyContent: "center" },
  errorText: { fontSize: 12 },
  error: { color: Colors.danger },
});
