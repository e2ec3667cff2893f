const digits = "0123456789ABCDEFGHIJKLMNOPQRSTUVWXYZabcdefghijklmnopqrstuvwxyz";

/** A random key for local rows; not for secrets. `radix` is at most 62. */
export const getUUID = (length = 16, radix = 16) =>
  Array.from({ length }, () => digits.charAt(Math.floor(Math.random() * radix))).join("");
