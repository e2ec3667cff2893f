import { HAS_DECIMAL_COMMA } from "@/platform/deviceInfo";

/** The rules for the numbers that a box accepts. */
export interface NumberRules {
  /** Adds "." to the keyboards of phones. Typed or pasted decimals are accepted in any case. */
  decimalAllowed?: boolean;
  /** Accepts "-" alone until digits are typed, and shows a keyboard with a minus key on phones. */
  minusAllowed?: boolean;
  /** The maximum number of decimals. Further decimals are rounded. */
  precision?: number;
  /** Returns the part of the typed text that is kept, for cutting a number instead of rounding it. */
  cut?: (text: string) => string;
  /** A smaller number is raised to this when the box loses focus, not while typing: 25 begins with a 2. */
  minValue?: number;
  /** A greater number is lowered to this at once. */
  maxValue?: number;
  /** Applies where `minValue` or `maxValue` is not set. Numbers above `limit` or below `-limit` are rejected. */
  limit?: number;
}

/** The state of a box. */
export interface NumberBox {
  /** The text that the box shows. */
  text: string;
  /** The text with the digits that were rounded off, so that the next digit does not round a rounded number again. */
  typed: string;
  /** The latest value from outside. */
  value: string;
  /** The last reported number, until a new `value` arrives. Changing it back to `value` is reported, too. */
  reported: string;
  isFocused: boolean;
  /**
   * Whether the next typed text replaces the whole number: it was selected, but then a new value arrived, or the user
   * typed only a sign, which brings the number back. Without this, "+5" over 300 would make 3005.
   */
  isReplaced: boolean;
}

/** The default of `limit`. */
export const MAX_NUMBER = 999999999;
const MAX_DECIMALS = 3;

const isNumber = (text: string) => /^-?(\d+\.?\d*|\.\d+)$/.test(text);
const countDecimals = (text: string) => text.split(".")[1]?.length ?? 0;

/** Returns the number in the text of a box, or undefined if the text is empty or only a sign. */
export const toNumber = (text: string) => (/\d/.test(text) ? Number(text) : undefined);

/** Normalizes numbers as input methods type them and as tables show them: "７。５", "¥1,200.00 ", "+5". */
export function normalizeNumberText(text: string) {
  const plain = text
    .normalize("NFKC")
    .replaceAll("。", ".")
    .replace(/\s/g, "")
    .replace(/^[+¥](?=[\d.])/, "");
  // In regions that write "1,5", an iPhone's number keyboard has a comma and no point. A pasted "1,200" is still 1200.
  const isPoint = HAS_DECIMAL_COMMA && /^-?\d*,\d{0,2}$/.test(plain);
  return plain.replaceAll(",", isPoint ? "." : "");
}

/** Rounds by the decimal digits, because the binary number for 1.005 is slightly less than that. */
function round(text: string, decimals: number) {
  const size = Math.round(Number(`${text.replace("-", "")}e${decimals}`));
  const rounded = Number(`${size}e-${decimals}`).toFixed(decimals);
  return text.startsWith("-") ? `-${rounded}` : rounded;
}

// A point alone is always accepted: if it was dropped, ".5" would become 5.
const canBecomeNumber = (text: string, { minusAllowed }: NumberRules) =>
  text === "" || isNumber(text) || (!!minusAllowed && text === "-") || /^-?\.$/.test(text);

export const makeNumberBox = (value: string): NumberBox => ({
  text: value,
  typed: value,
  value,
  reported: value,
  isFocused: false,
  isReplaced: false,
});

const withText = (box: NumberBox, text: string): NumberBox => ({
  ...box,
  text,
  typed: text,
  isReplaced: false,
});

/** Updates the box after a key or a paste. `entered` is the whole text, rejected if it cannot become a number. */
export function changeNumberText(box: NumberBox, entered: string, rules: NumberRules): NumberBox {
  const { precision, cut, maxValue = Infinity } = rules;
  const { text } = box;
  const plain = normalizeNumberText(box.isReplaced ? entered.replace(text, "") : entered);
  const next = cut ? cut(plain) : plain;
  const typed = next.startsWith(text) ? box.typed + next.slice(text.length) : next;
  const decimals = countDecimals(typed);
  const isRejected = !canBecomeNumber(typed, rules) || decimals > Math.max(MAX_DECIMALS, precision ?? 0);
  if (isRejected) return { ...box, isReplaced: !/\d/.test(next) && !next.includes(text) };
  if (Number(typed) > maxValue) return withText(box, String(maxValue));
  const isRounded = precision !== undefined && decimals > precision;
  return { ...withText(box, isRounded ? round(typed, precision) : next), typed };
}

/** Updates the box with a new value from outside. The value replaces the text, unless the user is typing. */
export function applyNewValue(box: NumberBox, value: string): NumberBox {
  const { text, isFocused } = box;
  const isTyping = isFocused && text !== box.value;
  // "2." is not replaced by an equal value, so that the user can type the decimals.
  const isSameNumber = text !== "" && value !== "" && Number(text) === Number(value);
  if (isTyping || isSameNumber) return { ...box, value, reported: value };
  return { ...makeNumberBox(value), isFocused, isReplaced: isFocused };
}

/** Returns the limit that the number in the box exceeds, if any. */
function getExceededLimit({ text }: NumberBox, { minValue, maxValue, limit = MAX_NUMBER }: NumberRules) {
  if (maxValue === undefined && Number(text) > limit) return limit;
  if (minValue === undefined && Number(text) < -limit) return -limit;
  return undefined;
}

/** Returns the text to use while the user is typing. If the number exceeds the limit, that is the last reported one. */
export const getEditedValue = (box: NumberBox, rules: NumberRules) =>
  getExceededLimit(box, rules) === undefined ? box.text : box.reported;

interface CommitResult {
  box: NumberBox;
  /** What to report: true and the new number, or false and -1 if the box is empty. */
  change?: [isNumber: boolean, number: number];
  /** The limit that the number exceeds. The box then shows the last reported number again. */
  exceededLimit?: number;
}

export function commitNumber(box: NumberBox, rules: NumberRules): CommitResult {
  const { text, value, reported } = box;
  if (text === "") return { box: { ...box, reported: "" }, change: [false, -1] };
  if (!isNumber(text)) return { box: withText(box, reported) };
  const number = Math.max(Number(text), rules.minValue ?? -Infinity);
  const committed = { ...withText(box, String(number)), reported: String(number) };
  if (value !== "" && number === Number(value) && number === Number(reported)) return { box: committed };
  const exceededLimit = getExceededLimit(box, rules);
  return exceededLimit === undefined
    ? { box: committed, change: [true, number] }
    : { box: withText(box, reported), exceededLimit };
}
