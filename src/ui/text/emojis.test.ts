import { Client1 } from "@/client/client1";

import {
  EmojiIndicesByAlias,
  EmojiIndicesByCategory,
  Emojis,
  getStickerName,
  resolveEmoji,
  replaceEmojiCodes,
} from "./emojis";

Client1.setUrl("https://a.example");

test("the emoji table keeps the order that its indices rely on", () => {
  const ends = Object.values(EmojiIndicesByCategory).map((indices) => [
    Emojis[indices[0]!]!.aliases[0],
    Emojis[indices.at(-1)!]!.aliases[0],
    indices.length,
  ]);
  expect(ends).toEqual([
    ["grinning", "open_umbrella", 161],
    ["dog", "umbrella", 159],
    ["green_apple", "plate_with_cutlery", 86],
    ["soccer", "video_game", 66],
    ["car", "foggy", 119],
    ["watch", "unlock", 173],
    ["heart", "broken_heart", 7],
  ]);
  expect([Emojis.length, EmojiIndicesByAlias.size]).toEqual([1512, 864]);
});

test.each([
  ["thumbsup", { characters: "👍" }],
  ["weight_lifting_woman", { characters: "🏋️‍♀️" }],
  ["squirrel", { imageUrl: "https://a.example/static/emoji/shipit.png" }],
  ["qel_gif_kobi_1", { imageUrl: "https://a.example/static/emoji/qel_gif_kobi_1.png" }],
  ["Smile", undefined],
  ["white_check_mark", undefined],
  ["constructor", undefined],
])("the emoji name %s shows %j", (name, shown) => expect(resolveEmoji(name)).toEqual(shown));

test.each([
  [":qel_kobi_1: ", "qel_kobi_1"],
  [":qel_woman_27:", "qel_woman_27"],
  [" :qel_kobi_1:", undefined],
  [":qel_kobi_1: 好", undefined],
  [":qel_kobi_99:", undefined],
  [":bowtie:", undefined],
])("the message %j is the sticker %s", (message, name) => expect(getStickerName(message)).toBe(name));

test.each([
  [":smile: 好的:+1::tada:", "😄 好的👍🎉"],
  ["a:smile: 12:30:45 :smile:b :nobody: :bowtie:", "a:smile: 12:30:45 :smile:b :nobody: :bowtie:"],
])("the text %j reads %j outside messages", (message, text) => expect(replaceEmojiCodes(message)).toBe(text));
