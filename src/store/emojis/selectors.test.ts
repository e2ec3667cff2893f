import type { RootState } from "../types";
import { getCustomEmojiIdsSortedByName, getCustomEmojisAsMap } from "./selectors";

test("custom emojis are sorted by name even while they are disabled", () => {
  const customEmoji = { 1: { id: "1", name: "tada" }, 2: { id: "2", name: "Bow" } };
  const state = (EnableCustomEmoji?: string) =>
    ({
      entities: { emojis: { customEmoji }, general: { config: { EnableCustomEmoji } } },
    }) as unknown as RootState;
  expect([...getCustomEmojisAsMap(state("true")).keys()]).toEqual(["1", "2"]);
  expect(getCustomEmojisAsMap(state()).size).toBe(0);
  expect(getCustomEmojiIdsSortedByName(state())).toEqual(["2", "1"]);
});
