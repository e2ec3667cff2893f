const digits = "0123456789ABCDEFGHIJKLMNOPQRSTUVWXYZabcdefghijklmnopqrstuvwxyz";

/** A random text, for keys and not for secrets; the radix is 62 at most. */
export const getUUID = (length = 16, radix = 16) =>
  Array.from({ length }, () => digits[Math.floor(Math.random() * radix)]).join("");

export const shortStr = (text: string | null | undefined, max: number) =>
  text && text.length > max ? `${text.slice(0, Math.max(0, max - 1))}...` : (text ?? "");

export const toTitleCase = (text: string) =>
  text.replace(/\w\S*/g, (word) => word.charAt(0).toUpperCase() + word.slice(1).toLowerCase());

/** A long text without its middle. */
export function ellipsisMiddle(text: string, max: number) {
  if (text.length <= max) return text;
  const head = Math.floor(max / 2);
  return `${text.slice(0, head)}…${text.slice(text.length - max + head)}`;
}
