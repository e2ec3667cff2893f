// A constant, because Hermes is slow to create this expression.
const letterOrDigit = /[\p{L}\p{N}]/u;

/**
 * Returns the longest of the `names` that begins at position `at` of the text. A name that is followed by a letter or
 * a digit does not count, because it is only the beginning of another name.
 */
export function findNameAt(text: string, at: number, names: readonly string[]): string | undefined {
  let longest = "";
  for (const name of names) {
    if (name.length <= longest.length || !text.startsWith(name, at)) continue;
    const next = text.codePointAt(at + name.length);
    if (next === undefined || !letterOrDigit.test(String.fromCodePoint(next))) longest = name;
  }
  return longest || undefined;
}
