import type { ReactNode } from "react";
import { Pressable, StyleSheet, View, type Role, type StyleProp, type ViewStyle } from "react-native";

import { changeOpacity } from "@/common/colors";
import { TopBar } from "@/constants/general";
import { Colors, Type } from "@/constants/theme";
import { AlertText, Text } from "@/platform/text";

/** What every field of a stacked form takes. */
export interface SettingFieldProps {
  label: string;
  /** At the right end of the label's line. */
  extraLabel?: ReactNode;
  /** False: the label carries the mark of a required field. */
  optional?: boolean;
  errorText?: string;
  /** Tints the field. */
  disabled?: boolean;
  extraContentStyle?: StyleProp<ViewStyle>;
  style?: StyleProp<ViewStyle>;
}

interface Props extends SettingFieldProps {
  /** Makes the whole field a touch target. */
  onPress?: () => void;
  /** "button" unless the field holds controls of its own. */
  role?: Role;
  children?: ReactNode;
}

/** A label above, the field's content on an underline, an error below. The height is the same without an error. */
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
  // The tint reaches beyond the text on all sides; the text stays in line with the other fields.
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
