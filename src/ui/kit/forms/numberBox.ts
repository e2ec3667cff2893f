import { HAS_DECIMAL_COMMA } from "@/platform/deviceInfo";

/** What a box takes. */
export interface NumberRules {
  /** These two offer the keys and let the sign stand alone while the rest is typed. */
  decimalAllowed?: boolean;
  minusAllowed?: boolean;
  /** The most decimals that are kept. */
  precision?: number;
  /** What is kept of the text that is typed, in place of rounding it. */
  cut?: (text: string) => string;
  /** Less becomes it when the box is left: on the way to 25 stands a 2. */
  minValue?: number;
  /** More becomes it at once. */
  maxValue?: number;
  /** Where these two set no bound: what lies beyond it, above or below 0, is not taken at all. */
  limit?: number;
}

/** What a box holds. */
export interface NumberBox {
  /** What it shows. */
  text: string;
  /** The same with the digits that were rounded off: the next one must not round what was rounded before. */
  typed: string;
  /** What came last from outside. */
  value: string;
  /** The number that was told last, until a new value comes: taking it back is a change too. */
  told: string;
  isFocused: boolean;
  /**
   * The whole number was selected, and a new one has come, or the same one back after a sign alone: what is typed next still
   * takes its place. Else "+5" over 300 would make 3005.
   */
  isReplaced: boolean;
}

/** The greatest number that is taken where nothing else is said. */
export const MAX_NUMBER = 999999999;
const MAX_DECIMALS = 3;

const isNumber = (text: string) => /^-?(\d+\.?\d*|\.\d+)$/.test(text);
const countDecimals = (text: string) => text.split(".")[1]?.length ?? 0;

/** What the text of a box stands for; nothing when it is empty or a sign alone. */
export const toNumber = (text: string) => (/\d/.test(text) ? Number(text) : undefined);

/** Numbers as input methods type them and as tables show them: "７。５", "¥1,200.00 ", "+5". */
export function normalizeNumber(text: string) {
  const plain = text
    .normalize("NFKC")
    .replaceAll("。", ".")
    .replace(/\s/g, "")
    .replace(/^[+¥](?=[\d.])/, "");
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

const canBecomeNumber = (text: string, { decimalAllowed, minusAllowed, precision }: NumberRules) =>
  text === "" ||
  isNumber(text) ||
  (!!minusAllowed && text === "-") ||
  ((decimalAllowed || precision !== undefined) && /^-?\.$/.test(text));

export const makeNumberBox = (value: string): NumberBox => ({
  text: value,
  typed: value,
  value,
  told: value,
  isFocused: false,
  isReplaced: false,
});

const show = (box: NumberBox, text: string): NumberBox => ({ ...box, text, typed: text, isReplaced: false });

/** After a key or a paste: `entered` is all that stands in the field then. What can be no number is refused. */
export function changeNumberText(box: NumberBox, entered: string, rules: NumberRules): NumberBox {
  const { precision, cut, maxValue = Infinity } = rules;
  const { text } = box;
  const plain = normalizeNumber(box.isReplaced ? entered.replace(text, "") : entered);
  const next = cut ? cut(plain) : plain;
  const typed = next.startsWith(text) ? box.typed + next.slice(text.length) : next;
  const decimals = countDecimals(typed);
  const isRefused = !canBecomeNumber(next, rules) || decimals > Math.max(MAX_DECIMALS, precision ?? 0);
  if (isRefused) return { ...box, isReplaced: !/\d/.test(next) && !next.includes(text) };
  if (Number(next) > maxValue) return show(box, String(maxValue));
  const isRounded = precision !== undefined && decimals > precision;
  return { ...show(box, isRounded ? round(typed, precision) : next), typed };
}

/** A new value takes the place of what was typed, but not while the user is typing. */
export function applyNewValue(box: NumberBox, value: string): NumberBox {
  const { text, isFocused } = box;
  const isTyping = isFocused && text !== box.value;
  // "2." stays as it is while the rest is typed.
  const isShown = text !== "" && value !== "" && Number(text) === Number(value);
  if (isTyping || isShown) return { ...box, value, told: value };
  return { ...makeNumberBox(value), isFocused, isReplaced: isFocused };
}

/** The limit that the number in the box lies beyond. */
function getPassedLimit({ text }: NumberBox, { minValue, maxValue, limit = MAX_NUMBER }: NumberRules) {
  if (maxValue === undefined && Number(text) > limit) return limit;
  if (minValue === undefined && Number(text) < -limit) return -limit;
  return undefined;
}

/** What counts while the box is in use: nothing new, where its number is too great. */
export const getEditedValue = (box: NumberBox, rules: NumberRules) =>
  getPassedLimit(box, rules) === undefined ? box.text : box.told;

interface Left {
  box: NumberBox;
  /** A new number, or false and -1 when the box is empty. */
  news?: [isNumber: boolean, number: number];
  /** The number is too great: the box shows the former one. */
  passedLimit?: number;
}

export function commitNumber(box: NumberBox, rules: NumberRules): Left {
  const { text, value, told } = box;
  if (text === "") return { box: { ...box, told: "" }, news: [false, -1] };
  if (!isNumber(text)) return { box: show(box, told) };
  const number = Math.max(Number(text), rules.minValue ?? -Infinity);
  const left = { ...show(box, String(number)), told: String(number) };
  if (value !== "" && number === Number(value) && number === Number(told)) return { box: left };
  const passedLimit = getPassedLimit(box, rules);
  return passedLimit === undefined
    ? { box: left, news: [true, number] }
    : { box: show(box, told), passedLimit };
}
