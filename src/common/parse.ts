/** Converts values of external data to the expected type. */

export const parseAnyToStr = (value: unknown) => (typeof value === "string" ? value : null);

/** Returns a number or the value of a numeric text, else null. A blank text counts as 0. */
export function parseAnyToNum(value: unknown) {
  const number = typeof value === "string" ? Number(value) : value;
  return typeof number === "number" && !Number.isNaN(number) ? number : null;
}

export const parseAnyToStrArr = (value: unknown) => (Array.isArray(value) ? value.map(String) : null);

export const parseAnyToNumArr = (value: unknown) => (Array.isArray(value) ? value.map(Number) : null);

/** Converts all elements of a list to the type of the first, text or number. A single text or number stays as it is. */
export function parseToType(value: unknown) {
  const first: unknown = Array.isArray(value) ? value[0] : value;
  if (typeof first !== "string" && typeof first !== "number") return null;
  if (!Array.isArray(value)) return first;
  return typeof first === "string" ? parseAnyToStrArr(value) : parseAnyToNumArr(value);
}

/** Returns the value if it is a list, or else an empty list. */
export const toList = (value: unknown): unknown[] => (Array.isArray(value) ? value : []);

/** Returns the value if it is a record, or else an empty record. */
export const toRecord = (value: unknown): Record<string, unknown> =>
  typeof value === "object" && value !== null && !Array.isArray(value)
    ? (value as Record<string, unknown>)
    : {};

/**
 * Parses what the service sends, without marks that change the reading direction: they can make the name of a program
 * look like that of a document.
 */
export const parseJson = (text: string) => JSON.parse(text.replace(/[\u202a-\u202e\u2066-\u2069]/g, ""));
