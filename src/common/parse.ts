/** Values of outside data, turned into the type that is asked for. */

export const parseAnyToStr = (value: unknown) => (typeof value === "string" ? value : null);

/** A number, or what a text reads as; a blank text reads as 0. */
export function parseAnyToNum(value: unknown) {
  const number = typeof value === "string" ? Number(value) : value;
  return typeof number === "number" && !Number.isNaN(number) ? number : null;
}

export const parseAnyToStrArr = (value: unknown) => (Array.isArray(value) ? value.map(String) : null);

export const parseAnyToNumArr = (value: unknown) => (Array.isArray(value) ? value.map(Number) : null);

/** A list all of texts or all of numbers, as its first element is; a single text or number as it is. */
export function parseToType(value: unknown) {
  const first: unknown = Array.isArray(value) ? value[0] : value;
  if (typeof first !== "string" && typeof first !== "number") return null;
  if (!Array.isArray(value)) return first;
  return typeof first === "string" ? parseAnyToStrArr(value) : parseAnyToNumArr(value);
}

/** What should be a list, or else an empty one. */
export const toList = (value: unknown): unknown[] => (Array.isArray(value) ? value : []);

/** What should be a record, or else an empty one. */
export const toRecord = (value: unknown): Record<string, unknown> =>
  typeof value === "object" && value !== null && !Array.isArray(value)
    ? (value as Record<string, unknown>)
    : {};

/**
 * What the service sends, without marks that turn the reading direction: by them the name of a program can look like
 * that of a document.
 */
export const parseJson = (text: string) => JSON.parse(text.replace(/[\u202a-\u202e\u2066-\u2069]/g, ""));
