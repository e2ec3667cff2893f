/** Values of outside data, turned into the type that is asked for. */

export function parseToType(value: unknown): string | number | string[] | number[] | null {
  if (typeof value === "string" || typeof value === "number") return value;
  if (!Array.isArray(value)) return null;
  if (typeof value[0] === "string") return value.map(String);
  if (typeof value[0] === "number") return value.map(Number);
  return null;
}

export const parseAnyToStrArr = (value: unknown) => (Array.isArray(value) ? value.map(String) : null);

export const parseAnyToNumArr = (value: unknown) => (Array.isArray(value) ? value.map(Number) : null);

export function parseAnyToNum(value: unknown) {
  if (typeof value === "number") return value;
  const number = typeof value === "string" ? Number(value) : NaN;
  return Number.isNaN(number) ? null : number;
}

export const parseAnyToStr = (value: unknown) => (typeof value === "string" ? value : null);

/** What should be a list, or else an empty one. */
export const toList = (value: unknown): unknown[] => (Array.isArray(value) ? value : []);
