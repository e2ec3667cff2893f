// A constant, because Hermes is slow to create this expression.
const letterOrDigit = /[\p{L}\p{N}]/u;

/**
 * The longest of the names with which the text goes on at a position, unless a letter or a digit follows: then it is
 * another name that only begins like it.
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
