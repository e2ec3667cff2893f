import { useEffect, useEffectEvent, useRef, useState } from "react";
import { Platform, StyleSheet, type StyleProp, type TextStyle } from "react-native";

import { Type } from "@/constants/theme";
import { HAS_DECIMAL_COMMA } from "@/platform/deviceInfo";
import { TextInput, type TextInputProps, type TextInputRef } from "@/platform/text";
import { PLACEHOLDER_COLOR } from "@/ui/kit/forms/FieldChoice";
import { useFieldLeft } from "@/ui/kit/forms/useFieldLeft";
import { useKeptPage } from "@/ui/kit/forms/useKeptPage";

interface Props extends Pick<TextInputProps, "onFocus" | "aria-label"> {
  value?: string;
  /**
   * When the box is left: with true and the number if it is a new one, with false and -1 if the box is empty. Answers
   * false when that is not taken: the box shows its value again.
   */
  callback?: (changed: boolean, number: number) => void | boolean | Promise<boolean>;
  /** Hears of every text that the user brings into the box. */
  onEdit?: (text: string) => void;
  /** These two offer the keys and let the sign stand alone while the rest is typed. */
  decimalAllowed?: boolean;
  minusAllowed?: boolean;
  /** The most decimals that are kept. */
  precision?: number;
  /** What is kept of the text that is typed, in place of rounding it. */
  cut?: (text: string) => string;
  minValue?: number;
  maxValue?: number;
  /** The most digits before the point: amounts of millions have their cents, too. */
  maxLength?: number;
  disabled?: boolean;
  style?: StyleProp<TextStyle>;
}

const MOST_DECIMALS = 3;

const isNumber = (text: string) => /^-?(\d+\.?\d*|\.\d+)$/.test(text);
const countDecimals = (text: string) => text.split(".")[1]?.length ?? 0;
const countWhole = (text: string) => /\d*/.exec(text.replace("-", ""))![0].length;

/** Numbers as input methods type them and as tables show them: "７。５", "1,200.00 ". */
export function tidy(text: string) {
  const plain = text.normalize("NFKC").replaceAll("。", ".").replace(/\s/g, "");
  // Where "1,5" is written, an iPhone's keys have a comma and no point. A pasted "1,200" stays a thousand.
  const isPoint = HAS_DECIMAL_COMMA && /^-?\d*,\d{0,2}$/.test(plain);
  return plain.replaceAll(",", isPoint ? "." : "");
}

/** By the digits as they stand: as a binary number 1.005 is a little less. */
function round(text: string, decimals: number) {
  const size = Math.round(Number(`${text.replace("-", "")}e${decimals}`));
  const rounded = Number(`${size}e-${decimals}`).toFixed(decimals);
  return text.startsWith("-") ? `-${rounded}` : rounded;
}

/** A box for one number. A new `value` takes the place of what was typed, but not while the user is typing. */
export function NumberInput({
  value = "",
  callback,
  onEdit,
  decimalAllowed = false,
  minusAllowed = false,
  precision,
  cut,
  minValue = -Infinity,
  maxValue = 999999999,
  maxLength = 9,
  disabled = false,
  style,
  onFocus,
  ...input
}: Props) {
  const [text, setText] = useState(value);
  /** With the digits that were rounded off: the next one must not round what was rounded before. */
  const [typed, setTyped] = useState(value);
  const [seen, setSeen] = useState(value);
  /** The number that was told last, until a new value comes: taking it back is a change too. */
  const [told, setTold] = useState(value);
  const [isFocused, setFocused] = useState(false);
  const [isRefused, setRefused] = useState(false);
  const field = useRef<TextInputRef>(null);
  const show = (shown: string, whole = shown) => {
    setText(shown);
    setTyped(whole);
  };
  if (seen !== value) {
    setSeen(value);
    setTold(value);
    const isTyping = isFocused && text !== seen;
    // "2." stays as it is while the rest is typed.
    if (!isTyping && (!text || !value || Number(text) !== Number(value))) show(value);
  }
  // Who is typing in the box again will leave it with another number.
  if (isRefused && !isFocused) {
    setRefused(false);
    setTold(value);
    show(value);
  }
  useKeptPage(isFocused && text !== value);
  const enter = (shown: string, whole = shown) => {
    show(shown, whole);
    onEdit?.(shown);
  };

  /** After "+" over a selected 300 that comes back, no longer selected: the 5 that follows must not make 3005 of it. */
  const isReplaced = useRef(false);
  const edit = (entered: string) => {
    const isAdded = isReplaced.current && entered.length > text.length && entered.startsWith(text);
    isReplaced.current = false;
    const plain = tidy(isAdded ? entered.slice(text.length) : entered);
    const next = cut ? cut(plain) : plain;
    const probe = next.endsWith(".") && (decimalAllowed || precision !== undefined) ? `${next}0` : next;
    if (next !== "" && !isNumber(probe) && !(minusAllowed && next === "-")) {
      isReplaced.current = !/\d/.test(next) && !next.includes(text);
      return;
    }
    const whole = next.startsWith(text) ? typed + next.slice(text.length) : next;
    if (countWhole(next) > maxLength || countDecimals(whole) > Math.max(MOST_DECIMALS, precision ?? 0))
      return;
    if (Number(next) > maxValue) enter(String(maxValue));
    else if (precision !== undefined && countDecimals(whole) > precision)
      enter(round(whole, precision), whole);
    else enter(next);
  };

  const tell = async (isNumber: boolean, number: number) => {
    if ((await callback?.(isNumber, number)) === false) setRefused(true);
  };
  // The lower limit waits until here: on the way to 25 stands a 2.
  const leave = () => {
    // A browser's window gives the focus back when the user returns, who then types on.
    setFocused(Platform.OS === "web" && !document.hasFocus());
    setRefused(false);
    if (text === "") return void tell(false, -1);
    if (!isNumber(text)) return show(value);
    const number = Math.max(Number(text), minValue);
    enter(String(number));
    if (value !== "" && number === Number(value) && number === Number(told)) return;
    setTold(String(number));
    void tell(true, number);
  };
  const blur = useFieldLeft(field, leave, false);
  // Phones take the box away with its screen before it can tell that it lost the focus.
  const go = useEffectEvent(() => {
    if (isFocused) leave();
  });
  useEffect(() => () => go(), []);

  return (
    <TextInput
      {...input}
      ref={field}
      value={text}
      onChangeText={edit}
      onFocus={(event) => {
        isReplaced.current = false;
        setFocused(true);
        onFocus?.(event);
      }}
      onBlur={blur}
      // Not what is half-written, when the focus comes back after a reminder.
      selectTextOnFocus={!isFocused}
      placeholder={disabled ? undefined : "请填写"}
      placeholderTextColor={PLACEHOLDER_COLOR}
      editable={!disabled}
      keyboardType={getKeyboard(minusAllowed, decimalAllowed || !!precision)}
      returnKeyType="done"
      underlineColorAndroid="transparent"
      style={[styles.input, disabled && styles.disabled, style]}
    />
  );
}

function getKeyboard(minus: boolean, decimals: boolean): TextInputProps["keyboardType"] {
  if (minus) return Platform.OS === "android" ? "numeric" : "numbers-and-punctuation";
  return decimals ? "decimal-pad" : "number-pad";
}

const styles = StyleSheet.create({
  input: {
    ...Type.row,
    width: 124,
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
