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
  /** What is counted. */
  "aria-label": string;
  value?: string;
  /**
   * When the box is left: with true and the number if it is a new one, with false and -1 if the box is empty. Answers
   * false when that is not taken: the box shows its value again.
   */
  callback?: (changed: boolean, number: number) => void | boolean | Promise<boolean>;
  /** Hears of every text that the user brings into the box; of the former one, as long as the number is too great. */
  onEdit?: (text: string) => void;
  disabled?: boolean;
  style?: StyleProp<TextStyle>;
}

/** A box for one number. What it makes of what is typed, pasted or brought from outside stands in `numberBox`. */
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

  const put = (next: NumberBox) => {
    setBox(next);
    if (next.text !== box.text) onEdit?.(getEditedValue(next, rules));
  };
  const tell = async (isNumber: boolean, number: number) => {
    const isTaken = await callback?.(isNumber, number);
    // Who is typing in the box again will leave it with another number.
    if (isTaken === false) setBox((now) => (now.isFocused ? now : makeNumberBox(now.value)));
  };
  const leave = () => {
    const { box: left, news, passedLimit } = commitNumber(box, rules);
    // A browser's window gives the focus back when the user returns, who then types on.
    put({ ...left, isFocused: Platform.OS === "web" && !document.hasFocus() });
    if (news) void tell(...news);
    if (passedLimit) alert((passedLimit > 0 ? formatMaxMessage : formatMinMessage)(name, passedLimit));
  };
  const blur = useFieldBlur(field, leave, false);
  // Phones take the box away with its screen before it can tell that it lost the focus.
  const go = useEffectEvent(() => {
    if (box.isFocused) leave();
  });
  useEffect(() => () => go(), []);

  return (
    <TextInput
      aria-label={name}
      ref={field}
      value={box.text}
      onChangeText={(entered) => put(changeNumberText(box, entered, rules))}
      onFocus={() => setBox((now) => ({ ...now, isFocused: true }))}
      onBlur={blur}
      // Not what is half-written, when the focus comes back after a reminder.
      selectTextOnFocus={!box.isFocused}
      placeholder={disabled ? undefined : "请填写"}
      placeholderTextColor={PLACEHOLDER_COLOR}
      editable={!disabled}
      keyboardType={getKeyboard(rules)}
      returnKeyType="done"
      underlineColorAndroid="transparent"
      style={[styles.input, disabled && styles.disabled, style]}
    />
  );
}

function getKeyboard(rules: NumberRules): TextInputProps["keyboardType"] {
  if (rules.minusAllowed) return Platform.OS === "android" ? "numeric" : "numbers-and-punctuation";
  return rules.decimalAllowed || rules.precision ? "decimal-pad" : "number-pad";
}

const styles = StyleSheet.create({
  input: {
    ...Type.row,
    // Millions with their decimals on an iPhone, whose digits are the widest. A long unit takes its room first.
    width: 136,
    minWidth: 0,
    flexShrink: 1,
    marginRight: 4,
    // Easier to hit than one line of digits.
    marginVertical: -8,
    paddingVertical: 8,
    paddingHorizontal: 0,
    outlineWidth: 0,
    textAlign: "right",
  },
  disabled: { color: PLACEHOLDER_COLOR },
});
