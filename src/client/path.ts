/**
 * The path of a route. Its values are percent-encoded: whatever a user typed, it stays one segment or query value.
 *
 *     path`/users/signed/${phone}`
 */
export function path(parts: TemplateStringsArray, ...values: (string | number | boolean)[]): string {
  return parts.reduce((text, part, i) => {
    const value = encodeURIComponent(values[i - 1]!);
    // "." and ".." walk up the path even when they are encoded once.
    const isStep = /^\.\.?$/.test(value) && !text.includes("?");
    return text + (isStep ? value.replaceAll(".", "%252E") : value) + part;
  });
}
