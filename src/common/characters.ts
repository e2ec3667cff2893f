// Flags are pairs of letters. Marks, skin tones and joined symbols belong to the symbol before them.
const character =
  /(?:[\u{1F1E6}-\u{1F1FF}]{2}|.)(?:[\p{M}\u{1F3FB}-\u{1F3FF}\u{E0020}-\u{E007F}]|\u200D.)*/gsu;

/** Splits a text into the characters that people see: an emoji is one, however many code points it has. */
export const splitCharacters = (text: string): string[] => text.match(character) ?? [];

/** For single-line fields. Keeps a space at the end, because the user may be about to type the next word. */
export const replaceLineBreaks = (text: string, separator = " ") =>
  text.replace(/(?<!\s)\s*\n\s*/g, separator);

/** For places of one or two lines: a line break would hide the rest of the text, or leave one of the lines empty. */
export const joinLines = (text: string, separator?: string) => replaceLineBreaks(text.trim(), separator);

export const dropLastCharacter = (text: string) => splitCharacters(text).slice(0, -1).join("");
