export interface Limits {
  minValue?: number;
  maxValue?: number;
  /** The number of digits before the point. */
  maxLength?: number;
}

/**
 * Normalizes typed hours: accepts the punctuation of Chinese keyboards, ".5" for half an hour and a pasted "1,200", and
 * keeps at most three decimals. A sign that replaces the whole number empties the field, because the next digits must
 * not follow the old ones.
 */
export const normalizeHours = (text: string) =>
  text
    .normalize("NFKC")
    .replace(/,(?=\d{3}\b)/g, "")
    .replace(/[。,]/, ".")
    .replace(/^\./, "0.")
    .replace(/^[+-]$/, "")
    .replace(/(\.\d{3})\d+$/, "$1");

/** Returns the number in a text, within the limits, or undefined if the text is not a number. */
export function clampNumber(text: string, { minValue = -Infinity, maxValue = Infinity }: Limits) {
  const number = Number(text);
  return Number.isFinite(number) ? Math.min(Math.max(number, minValue), maxValue) : undefined;
}

export const isTooLong = (text: string, { maxLength }: Limits) =>
  !!maxLength && Math.abs(Number(text)) >= 10 ** maxLength;
