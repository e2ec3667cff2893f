import type { FileInfo } from "@/records/messaging";

const swapCase = (character: string) => {
  const lower = character.toLowerCase();
  return character === lower ? character.toUpperCase() : lower;
};

/**
 * Returns whether the name contains the text. The case of each character is decided from left to right: as typed if
 * that matches, otherwise the other case.
 */
export function matchesName(name: string, text: string): boolean {
  let found = "";
  for (const character of text) {
    if (name.includes(found + character)) found += character;
    else if (name.includes(found + swapCase(character))) found += swapCase(character);
    else return false;
  }
  return true;
}

export type FileOrder = "time" | "name";

const compare = {
  time: (a: FileInfo, b: FileInfo) => b.create_at - a.create_at,
  name: (a: FileInfo, b: FileInfo) => (a.name === b.name ? 0 : a.name < b.name ? 1 : -1),
};

export const findFiles = (files: readonly FileInfo[], text: string, order: FileOrder) =>
  files.filter(({ name }) => matchesName(name, text)).sort(compare[order]);
