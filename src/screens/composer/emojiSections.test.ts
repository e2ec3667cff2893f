import { findSection, makeCategoryLines, makeLines } from "./emojiSections";

test("a section has a title and rows with a limited number of emoji", () => {
  const lines = makeLines("activity", ["a", "b", "c", "d", "e"], 2);
  expect(lines.map(({ key, names }) => [key, names])).toEqual([
    ["activity", undefined],
    ["activity-0", ["a", "b"]],
    ["activity-2", ["c", "d"]],
    ["activity-4", ["e"]],
  ]);
});

test("a section is the current one from its title on", () => {
  const lines = [...makeLines("recent", ["smile"], 8), ...makeCategoryLines(8)];
  const found = [-10, 0, 70, 71, Infinity].map((offset) => findSection(lines, offset));
  expect(found).toEqual(["recent", "recent", "recent", "people", "symbols"]);
});
