// Writes the names and code points of the emoji that messages can name, taken from the data package gemoji.
// The result is committed: run this only after a change of the package. The same input gives the same bytes.
import { writeFileSync } from "node:fs";
import gemoji from "gemoji";

const codePoints = (emoji) =>
  Array.from(emoji, (character) => character.codePointAt(0).toString(16).padStart(4, "0")).join("-");

const rows = Object.entries(gemoji.unicode).map(([emoji, { names }]) =>
  [...names, codePoints(emoji)].join(" "),
);

writeFileSync(
  new URL("../src/ui/text/emojiRows.json", import.meta.url),
  `${JSON.stringify(rows, null, 2)}\n`,
);
