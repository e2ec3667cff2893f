import { CategoryNames, EmojiIndicesByCategory, Emojis } from "@/ui/text/emojis";

export type SectionKey = "recent" | (typeof CategoryNames)[number];

/** A line of the list: the title of a section (without `names`) or some of its emoji. */
export interface EmojiLine {
  key: string;
  section: SectionKey;
  names?: string[];
}

export const cellSize = 43;
export const sidePadding = 15;
const titleHeight = 28;

export const getLineHeight = ({ names }: EmojiLine) => (names ? cellSize : titleHeight);

export function makeLines(section: SectionKey, names: readonly string[], columns: number): EmojiLine[] {
  const lines: EmojiLine[] = [{ key: section, section }];
  for (let at = 0; at < names.length; at += columns)
    lines.push({ key: `${section}-${at}`, section, names: names.slice(at, at + columns) });
  return lines;
}

export const makeCategoryLines = (columns: number) =>
  CategoryNames.flatMap((category) => {
    const names = EmojiIndicesByCategory[category].map((index) => Emojis[index]!.aliases[0]!);
    return makeLines(category, names, columns);
  });

/** Returns the last section that begins at or above this offset of the list. */
export function findSection(lines: readonly EmojiLine[], offset: number): SectionKey | undefined {
  let top = 0;
  let found = lines[0]?.section;
  for (const line of lines) {
    if (top > offset) break;
    found = line.section;
    top += getLineHeight(line);
  }
  return found;
}
