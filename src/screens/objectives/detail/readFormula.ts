import type { Id } from "@/records/common";

/** Plain text, or what the formula takes from a task or an objective. */
export type FormulaPiece = { text: string; referenceId?: Id };

/** References stand between two "#": an id, a separating character and the name of a field. */
export function readFormula(expression: string): FormulaPiece[] {
  return expression
    .split(/#([^#]*)#/)
    .map((text, i) => ({ text, referenceId: i % 2 ? /^([0-9a-z-]{26})./.exec(text)?.[1] : undefined }))
    .filter(({ text }) => text);
}
