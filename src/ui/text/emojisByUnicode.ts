import codePointRows from "./emojiRows.json";

const PICTURE = "-fe0f";
const MAN = "-200d-2642-fe0f";
const WOMAN = "-200d-2640-fe0f";

const files = codePointRows.map((row) => row.split(" ").at(-1)!);
const existingFiles = new Set(files);

/** Returns the alternative spellings of the code points of an emoji. */
function getOtherSpellings(file: string): string[] {
  const spellings: string[] = [];
  if (file.includes(`${PICTURE}-`)) spellings.push(file.replace(PICTURE, "") + PICTURE);
  else if (!file.endsWith(PICTURE)) spellings.push(file + PICTURE);
  // When only the man or only the woman has a row of its own, the neutral row shows the other.
  if (existingFiles.has(file + WOMAN) && !existingFiles.has(file + MAN)) spellings.push(file + MAN);
  if (existingFiles.has(file + MAN) && !existingFiles.has(file + WOMAN)) spellings.push(file + WOMAN);
  return spellings;
}

/**
 * Indices in `Emojis` by code points. Nothing uses them yet. Load this module only where it is needed, so that messages
 * do not wait for it.
 *
 * @public
 */
export const EmojiIndicesByUnicode: ReadonlyMap<string, number> = new Map(
  files.flatMap((file, index) =>
    [file, ...getOtherSpellings(file)].map((key): [string, number] => [key, index]),
  ),
);
