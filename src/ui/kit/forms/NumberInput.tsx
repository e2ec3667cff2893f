import { useEffect, useEffectEvent, useRef, useState } from "react";
import { Platform, StyleSheet, type StyleProp, type TextStyle } from "react-native";

import { Type } from "@/constants/theme";
import { alert } from "@/navigation/alert";
import { TextInput, type TextInputProps, type TextInputRef } from "@/platform/text";

import { formatMaxMessage, formatMinMessage } from "./dataFields";
import { PLACEHOLDER_COLOR } from "./FieldChoice";
import {
  applyNewValue,
  getEditedValue,
  makeNumberBox,
  commitNumber,
  changeNumberText,
  type NumberBox,
  type NumberRules,
} from "./numberBox";
import { useFieldBlur } from "./useFieldBlur";
import { useReloadGuard } from "./useReloadGuard";

interface Props extends NumberRules {
  /** The name of the number, which is also part of the error messages. */
  "aria-label": string;
  value?: string;
  /**
   * Called when the box loses focus: with true and the number if the number is new, with false and -1 if the box is
   * empty. Return false to reject the change: the box then shows its `value` again.
   */
  callback?: (changed: boolean, number: number) => void | boolean | Promise<boolean>;
  /** Called with the text on every edit, or with the last reported number while the new one exceeds the limit. */
  onEdit?: (text: string) => void;
  disabled?: boolean;
  style?: StyleProp<TextStyle>;
}

/** A text field for one number. `numberBox` has the rules for typed and pasted text and for new values. */
export function NumberInput({
  "aria-label": name,
  value = "",
  callback,
  onEdit,
  disabled = false,
  style,
  ...rules
}: Props) {
  const [box, setBox] = useState(() => makeNumberBox(value));
  const field = useRef<TextInputRef>(null);
  if (box.value !== value) setBox(applyNewValue(box, value));
  useReloadGuard(box.isFocused && box.text !== value);

  const updateBox = (next: NumberBox) => {
    setBox(next);
    if (next.text !== box.text) onEdit?.(getEditedValue(next, rules));
  };
  const reportChange = async (isNumber: boolean, number: number) => {
    const isAccepted = await callback?.(isNumber, number);
    // If the user is typing in the box again, the text stays: the next blur reports a new number.
    if (isAccepted === false) setBox((latest) => (latest.isFocused ? latest : makeNumberBox(latest.value)));
  };
  const commit = () => {
    const { box: committed, change, exceededLimit } = commitNumber(box, rules);
    // If the whole browser window loses focus, the box still counts as focused: the user returns to it and types on.
    updateBox({ ...committed, isFocused: Platform.OS === "web" && !document.hasFocus() });
    if (change) void reportChange(...change);
    if (exceededLimit) alert((exceededLimit > 0 ? formatMaxMessage : formatMinMessage)(name, exceededLimit));
  };
  const blur = useFieldBlur(field, commit, false);
  // On phones, the box is unmounted with its screen before it can report the blur.
  const commitOnUnmount = useEffectEvent(() => {
    if (box.isFocused) commit();
  });
  useEffect(() => () => commitOnUnmount(), []);

  return (
    <TextInput
      aria-label={name}
      ref={field}
      value={box.text}
      onChangeText={(entered) => updateBox(changeNumberText(box, entered, rules))}
      onFocus={() => setBox((latest) => ({ ...latest, isFocused: true }))}
      onBlur={blur}
      // Digits after a selection do not continue the decimals that were rounded off.
      onSelectionChange={({ nativeEvent: { selection } }) => {
        if (selection.start !== selection.end) setBox((latest) => ({ ...latest, typed: latest.text }));
      }}
      // A half-written text is not selected when the focus comes back after a reminder.
      selectTextOnFocus={!box.isFocused}
      placeholder={disabled ? undefined : "请填写"}
      placeholderTextColor={PLACEHOLDER_COLOR}
      editable={!disabled}
      keyboardType={getNumberKeyboard(rules)}
      returnKeyType="done"
      underlineColorAndroid="transparent"
      style={[styles.input, disabled && styles.disabled, style]}
    />
  );
}

export function getNumberKeyboard(rules: NumberRules): TextInputProps["keyboardType"] {
  if (rules.minusAllowed) return Platform.OS === "android" ? "numeric" : "numbers-and-punctuation";
  return rules.decimalAllowed || rules.precision ? "decimal-pad" : "number-pad";
}

const styles = StyleSheet.create({
  input: {
    ...Type.row,
    // Fits millions with decimals on an iPhone, whose digits are the widest. The box shrinks beside a long unit.
    width: 136,
    minWidth: 0,
    flexShrink: 1,
    marginRight: 4,
    // Enlarges the touch area, because a single line of digits is hard to hit.
    marginVertical: -8,
    paddingVertical: 8,
    paddingHorizontal: 0,
    outlineWidth: 0,
    textAlign: "right",
  },
  disabled: { color: PLACEHOLDER_COLOR },
});
