// Flags are pairs of letters; marks, skin tones and joined signs belong to the sign before them.
const character =
  /(?:[\u{1F1E6}-\u{1F1FF}]{2}|.)(?:[\p{M}\u{1F3FB}-\u{1F3FF}\u{E0020}-\u{E007F}]|\u200D.)*/gsu;

/** The characters as people see them: an emoji is one, however many code points it takes. */
export const splitCharacters = (text: string): string[] => text.match(character) ?? [];

/** For a field of one line, where the blank at the end may still get its next word. */
export const replaceLineBreaks = (text: string, separator = " ") =>
  text.replace(/(?<!\s)\s*\n\s*/g, separator);

/** For places of one or two lines: in one, phones show nothing behind a line break; in two, none may stay empty. */
export const joinLines = (text: string, separator?: string) => replaceLineBreaks(text.trim(), separator);

export const dropLastCharacter = (text: string) => splitCharacters(text).slice(0, -1).join("");
