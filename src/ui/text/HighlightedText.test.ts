import { splitCharacters } from "@/common/characters";

import { splitByTerms } from "./HighlightedText";

const runs = (text: string, term: string) =>
  splitByTerms(text, new Set(splitCharacters(term))).map(({ run, hit }) => (hit ? `[${run}]` : run));

test.each([
  ["abcab", "ab", ["[ab]", "c", "[ab]"]],
  ["Aa", "A", ["[A]", "a"]],
  ["任务", "", ["任务"]],
  ["😀😁", "😀", ["[😀]", "😁"]],
  ["", "a", []],
])('the text "%s" is highlighted at the characters "%s"', (text, term, result) =>
  expect(runs(text, term)).toEqual(result),
);
