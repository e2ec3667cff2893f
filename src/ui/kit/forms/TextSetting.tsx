import { memo, type Ref } from "react";
import { Platform, StyleSheet } from "react-native";

import { Colors } from "@/constants/theme";
import { TextInput, type TextInputProps, type TextInputRef } from "@/platform/text";
import { hasScreenKeyboard } from "@/platform/textEntry";
import { PLACEHOLDER_COLOR } from "@/ui/kit/forms/FieldChoice";
import { getLengthLimit } from "@/ui/kit/forms/getLengthLimit";
import { SettingFieldBase, type SettingFieldProps } from "@/ui/kit/forms/SettingFieldBase";

interface Props
  extends
    SettingFieldProps,
    Pick<
      TextInputProps,
      "autoFocus" | "placeholder" | "maxLength" | "multiline" | "keyboardType" | "secureTextEntry"
    > {
  id: string;
  value: string;
  /** Called on every change of the text. */
  onChange: (id: string, text: string) => void;
  /** The ref of the text input. */
  ref?: Ref<TextInputRef>;
  /** Only applies to a multiline field. */
  lineHeight?: number;
}

export const TextSetting = memo(function TextSetting({
  id,
  value,
  onChange,
  autoFocus,
  placeholder,
  maxLength,
  multiline = false,
  lineHeight = 24,
  keyboardType = "default",
  secureTextEntry = false,
  ref,
  ...field
}: Props) {
  const limit = getLengthLimit(field.label, value, maxLength);
  return (
    <SettingFieldBase {...field} errorText={limit.problem || field.errorText}>
      <TextInput
        ref={ref}
        aria-label={field.label}
        value={value}
        onChangeText={(text) => onChange(id, text)}
        autoFocus={autoFocus}
        editable={!field.disabled}
        placeholder={placeholder}
        placeholderTextColor={PLACEHOLDER_COLOR}
        maxLength={limit.maxLength}
        multiline={multiline}
        grows={multiline}
        // With a real keyboard, the user can go on typing after Enter.
        blurOnSubmit={!multiline && hasScreenKeyboard()}
        // On Android, the keyboard for URLs cannot enter Chinese.
        keyboardType={keyboardType === "url" && Platform.OS === "android" ? "default" : keyboardType}
        secureTextEntry={secureTextEntry}
        autoCapitalize="none"
        autoCorrect={false}
        disableFullscreenUI
        underlineColorAndroid="transparent"
        style={[styles.input, multiline && [styles.multiline, { lineHeight }]]}
      />
    </SettingFieldBase>
  );
});

const styles = StyleSheet.create({
  input: {
    minHeight: 24,
    marginBottom: 8,
    // On phones, the line is centered vertically by default.
    lineHeight: Platform.OS === "web" ? 24 : undefined,
    padding: 0,
    outlineWidth: 0,
    fontSize: 16,
    color: Colors.text,
  },
  multiline: { textAlignVertical: "top" },
});
