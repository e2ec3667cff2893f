export interface Limits {
  minValue?: number;
  maxValue?: number;
  /** The number of digits before the point. */
  maxLength?: number;
}

/**
 * Hours as people type them: with the marks of a Chinese keyboard, ".5" for half an hour, and at most three decimals. A sign
 * over the whole number empties the field: the next digits must not stand behind the old ones.
 */
export const normalizeHours = (text: string) =>
  text
    .normalize("NFKC")
    .replace(/[。,]/, ".")
    .replace(/^\./, "0.")
    .replace(/^[+-]$/, "")
    .replace(/(\.\d{3})\d+$/, "$1");

/** The number that a text stands for, within its bounds; undefined when it is none. */
export function clampNumber(text: string, { minValue = -Infinity, maxValue = Infinity }: Limits) {
  const number = Number(text);
  return Number.isFinite(number) ? Math.min(Math.max(number, minValue), maxValue) : undefined;
}

export const isTooLong = (text: string, { maxLength }: Limits) =>
  !!maxLength && Math.abs(Number(text)) >= 10 ** maxLength;
