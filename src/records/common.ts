/** A 26-character text of a–z and 0–9. */
export type Id = string;
/** Milliseconds since the epoch. */
export type Ms = number;
/** Records by id. There may be no record for an id. */
export type ById<T> = Record<string, T | undefined>;
