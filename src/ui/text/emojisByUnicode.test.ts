import { Emojis } from "./emojis";
import { EmojiIndicesByUnicode } from "./emojisByUnicode";

test.each([
  ["1f600", "grinning"],
  ["1f600-fe0f", "grinning"],
  ["263a", undefined],
  ["1f471-200d-2642-fe0f", "blonde_man"],
  ["1f575-fe0f-200d-2642-fe0f", "male_detective"],
  ["1f575-200d-2640-fe0f-fe0f", "female_detective"],
  ["0030-20e3-fe0f", "zero"],
  ["1f646-200d-2640-fe0f", "ok_woman"],
  ["bowtie", undefined],
])("the code points %s stand for the emoji %s", (codePoints, name) => {
  expect(Emojis[EmojiIndicesByUnicode.get(codePoints) ?? -1]?.aliases[0]).toBe(name);
});

test("the alternative spellings replace no other emoji", () => {
  const places = Emojis.slice(0, 1432).map(({ filename }) => EmojiIndicesByUnicode.get(filename));
  expect(places).toEqual([...places.keys()]);
});
