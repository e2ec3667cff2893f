export interface Limits {
  minValue?: number;
  maxValue?: number;
  /** The number of digits before the point. */
  maxLength?: number;
}

/**
 * The number that a text stands for; undefined when it is none. One that is too long gives `before`, the number from
 * before its first key: half of it would pass for what was meant.
 */
export function limitNumber(text: string, limits: Limits, before: number) {
  const { minValue = -Infinity, maxValue = Infinity, maxLength = Infinity } = limits;
  const number = Number(text);
  if (!Number.isFinite(number)) return undefined;
  if (String(Math.trunc(Math.abs(number))).length > maxLength) return before;
  return Math.min(Math.max(number, minValue), maxValue);
}
