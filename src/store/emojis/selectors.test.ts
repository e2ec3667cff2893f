import type { RootState } from "../types";
import { getCustomEmojiIdsSortedByName, getCustomEmojisAsMap } from "./selectors";

test("emojis of the company are sorted also while they are switched off", () => {
  const customEmoji = { 1: { id: "1", name: "tada" }, 2: { id: "2", name: "Bow" } };
  const state = (EnableCustomEmoji?: string) =>
    ({
      entities: { emojis: { customEmoji }, general: { config: { EnableCustomEmoji } } },
    }) as unknown as RootState;
  expect([...getCustomEmojisAsMap(state("true")).keys()]).toEqual(["1", "2"]);
  expect(getCustomEmojisAsMap(state()).size).toBe(0);
  expect(getCustomEmojiIdsSortedByName(state())).toEqual(["2", "1"]);
});
