import { dropLastCharacter, splitCharacters } from "./characters";

test.each([
  ["a中😀\n", ["a", "中", "😀", "\n"]],
  ["👨‍👩‍👧👍🏽❤️", ["👨‍👩‍👧", "👍🏽", "❤️"]],
  ["🇨🇳🇯🇵1️⃣", ["🇨🇳", "🇯🇵", "1️⃣"]],
  ["", []],
])("%s is split into whole characters", (text, characters) => {
  expect(splitCharacters(text)).toEqual(characters);
  expect(dropLastCharacter(text)).toBe(characters.slice(0, -1).join(""));
});
