/**
 * Builds the path of a route. Values are percent-encoded: text typed by a user stays one segment or query value.
 *
 *     path`/users/signed/${phone}`
 */
export function path(parts: TemplateStringsArray, ...values: (string | number | boolean)[]): string {
  return parts.reduce((text, part, i) => {
    const value = encodeURIComponent(values[i - 1]!);
    // "." and ".." would change the path even if they were encoded once, so they are encoded twice.
    const isDotSegment = /^\.\.?$/.test(value) && !text.includes("?");
    return text + (isDotSegment ? value.replaceAll(".", "%252E") : value) + part;
  });
}
