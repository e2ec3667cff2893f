export const emptyFunction = () => {};

const digits = "0123456789ABCDEFGHIJKLMNOPQRSTUVWXYZabcdefghijklmnopqrstuvwxyz";

/** A random key for local rows; not for secrets. `radix` is at most 62. */
export const getUUID = (length = 16, radix = 16) =>
  Array.from({ length }, () => digits.charAt(Math.floor(Math.random() * radix))).join("");

/** Cuts a text that is longer than `max` to `max - 1` characters and "...". */
export const shortStr = (text: string | null | undefined, max: number) =>
  !text ? "" : text.length > max ? `${text.slice(0, max - 1)}...` : text;

export const toTitleCase = (text: string) =>
  text.replace(/\w\S*/g, (word) => word.charAt(0).toUpperCase() + word.slice(1).toLowerCase());
