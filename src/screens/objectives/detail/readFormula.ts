import type { Id } from "@/records/common";

/** Plain text, or a reference to a task or an objective. */
export type FormulaPiece = { text: string; referenceId?: Id };

/**
 * Splits a formula into text and references. A reference is enclosed in two "#", and consists of an id, a separator and
 * a field name.
 */
export function readFormula(expression: string): FormulaPiece[] {
  return expression
    .split(/#([^#]*)#/)
    .map((text, i) => ({ text, referenceId: i % 2 ? /^([0-9a-z-]{26})./.exec(text)?.[1] : undefined }))
    .filter(({ text }) => text);
}
