import codePointRows from "./emojiRows.json";

const PICTURE = "-fe0f";
const MAN = "-200d-2642-fe0f";
const WOMAN = "-200d-2640-fe0f";

const files = codePointRows.map((row) => row.split(" ").at(-1)!);
const known = new Set(files);

/** The other ways in which the code points of an emoji are written. */
function getOtherSpellings(file: string): string[] {
  const spellings: string[] = [];
  if (file.includes(`${PICTURE}-`)) spellings.push(file.replace(PICTURE, "") + PICTURE);
  else if (!file.endsWith(PICTURE)) spellings.push(file + PICTURE);
  // Where only one of the two has a row of its own, the plain row shows the other.
  if (known.has(file + WOMAN) && !known.has(file + MAN)) spellings.push(file + MAN);
  if (known.has(file + MAN) && !known.has(file + WOMAN)) spellings.push(file + WOMAN);
  return spellings;
}

/**
 * Places in `Emojis` by code points. Nothing looks for them yet, and messages must not wait for it: load this module
 * where it is needed.
 *
 * @public
 */
export const EmojiIndicesByUnicode: ReadonlyMap<string, number> = new Map(
  files.flatMap((file, index) =>
    [file, ...getOtherSpellings(file)].map((key): [string, number] => [key, index]),
  ),
);
