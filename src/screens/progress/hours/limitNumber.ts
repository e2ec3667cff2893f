export interface Limits {
  minValue?: number;
  maxValue?: number;
  /** The number of digits before the point. */
  maxLength?: number;
}

/** The number that a text stands for, within its bounds; undefined when it is none. */
export function limitNumber(text: string, { minValue = -Infinity, maxValue = Infinity }: Limits) {
  const number = Number(text);
  return Number.isFinite(number) ? Math.min(Math.max(number, minValue), maxValue) : undefined;
}

export const isTooLong = (text: string, { maxLength }: Limits) =>
  !!maxLength && Math.abs(Number(text)) >= 10 ** maxLength;
