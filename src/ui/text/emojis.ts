import { Client1 } from "@/client/client1";

import codePointRows from "./emojiRows.json";

export interface EmojiRow {
  /** The names of the emoji. The picker uses the first one. */
  aliases: string[];
  /** The code points in hexadecimal, joined by "-". For a picture, the name of its file on the service. */
  filename: string;
}

const pictures = [
  ["bowtie"],
  ["feelsgood"],
  ["finnadie"],
  ["goberserk"],
  ["godmode"],
  ["hurtrealbad"],
  ["neckbeard"],
  ["octocat"],
  ["rage1"],
  ["rage2"],
  ["rage3"],
  ["rage4"],
  ["shipit", "squirrel"],
  ["suspect"],
  ["trollface"],
  ["duskmere"],
];

const numbered = (name: string, count: number) =>
  Array.from({ length: count }, (_, index) => [`${name}_${index + 1}`]);
const stickers = [...numbered("qel_kobi", 25), ...numbered("qel_woman", 27), ...numbered("qel_gif_kobi", 12)];

const pictureRows = [...pictures, ...stickers].map((aliases): EmojiRow => ({
  aliases,
  filename: aliases[0]!,
}));

export const Emojis: readonly EmojiRow[] = [
  ...codePointRows.map((row) => {
    const aliases = row.split(" ");
    return { filename: aliases.pop()!, aliases };
  }),
  ...pictureRows,
];

const range = (first: number, last: number) => Array.from({ length: last - first + 1 }, (_, i) => first + i);

/** Indices in `Emojis`. In messages, only pictures and the emoji in these categories can be written by name. */
export const EmojiIndicesByCategory = {
  people: [...range(0, 134), ...range(265, 290)],
  nature: range(291, 449),
  foods: range(450, 535),
  activity: [...range(536, 570), ...range(584, 614)],
  places: range(616, 734),
  objects: range(735, 907),
  symbols: range(908, 914),
};

/** The categories that the picker shows, in its order. */
export const CategoryNames = ["people", "nature", "foods", "activity", "objects", "symbols"] as const;

/** The indices of the stickers in `Emojis`. */
export const QELCategory: readonly number[] = range(Emojis.length - stickers.length, Emojis.length - 1);

export const EmojiIndicesByAlias: ReadonlyMap<string, number> = new Map(
  [...Object.values(EmojiIndicesByCategory).flat(), ...QELCategory].flatMap((index) =>
    Emojis[index]!.aliases.map((name): [string, number] => [name, index]),
  ),
);

/** The file names of pictures on the service, by emoji name. "godmode" is missing because it stays text. */
export const BuiltInEmojis: ReadonlyMap<string, string> = new Map(
  pictureRows
    .flatMap(({ aliases, filename }) => aliases.map((name): [string, string] => [name, filename]))
    .filter(([name]) => name !== "godmode"),
);

/** Returns what a message shows for an emoji name, or undefined when neither table has the name. */
export function resolveEmoji(name: string): { characters: string } | { imageUrl: string } | undefined {
  const file = BuiltInEmojis.get(name);
  if (file) return { imageUrl: Client1.getSystemEmojiImageUrl(file) };
  const row = Emojis[EmojiIndicesByAlias.get(name) ?? -1];
  if (!row) return undefined;
  const codePoints = row.filename.split("-").map((hexadecimal) => parseInt(hexadecimal, 16));
  return { characters: String.fromCodePoint(...codePoints) };
}

/** Replaces emoji codes with their characters, for text outside messages. Codes of pictures stay as written. */
export const replaceEmojiCodes = (text: string) =>
  text.replace(/(?<!\w):([\w+-]+):(?!\w)/g, (code: string, name: string) => {
    const emoji = resolveEmoji(name);
    return emoji && "characters" in emoji ? emoji.characters : code;
  });

/** Returns the code of an emoji with a space on both sides, to insert it into a text. */
export const getEmojiText = (name: string) => ` :${name}: `;

/**
 * Removes an emoji code from the end of the text, with the spaces that belong to it. Returns undefined when the text
 * ends with anything else.
 */
export function dropLastEmoji(text: string): string | undefined {
  const [written, name = ""] = /(?: |(?<!\w)):([\w+-]+): ?$/.exec(text) ?? [];
  return written && resolveEmoji(name) ? text.slice(0, -written.length) : undefined;
}

/** Returns the text of a post that is a sticker. */
export const getEmojiSign = (name: string) => `:${name}: `;

/** Returns the name of the sticker if the message is one. Stickers are shown large and without a bubble. */
export function getStickerName(message: string): string | undefined {
  const [, name = ""] = /^:(qel\w+):\s*$/.exec(message) ?? [];
  return BuiltInEmojis.has(name) ? name : undefined;
}

/** Returns the address of the large picture of a sticker. Some of these pictures are animated. */
export const getQELEmojiURl = (name: string) =>
  name.startsWith("qel_gif")
    ? Client1.getCommonSystemEmojiImageUrl(`${name}.gif`)
    : Client1.getSystemEmojiImageUrl(name);
