/** Values of outside data, turned into the type that is asked for. */

export const parseAnyToStrArr = (value: unknown) => (Array.isArray(value) ? value.map(String) : null);

export const parseAnyToNumArr = (value: unknown) => (Array.isArray(value) ? value.map(Number) : null);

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
