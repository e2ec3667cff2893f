export interface Limits {
  minValue?: number;
  maxValue?: number;
  /** The number of digits. */
  maxLength?: number;
}

/** The number after a key or a tap; undefined when it does not count. */
export function limitNumber(text: string, { minValue = -Infinity, maxValue = Infinity, maxLength }: Limits) {
  const number = Number(text);
  if (!Number.isFinite(number) || (maxLength && String(number).length > maxLength)) return undefined;
  return Math.min(Math.max(number, minValue), maxValue);
}
