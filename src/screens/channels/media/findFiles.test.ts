import type { FileInfo } from "@/records/messaging";

import { findFiles, matchesName } from "./findFiles";

test.each([
  ["Re", "report.pdf", true],
  ["Re", "PRE.doc", true],
  ["ab", "xAb", true],
  ["ab", "aXAb", false],
  ["报告2", "季度报告2.pdf", true],
  ["", "a", true],
])("the search text %j finds the file %j: %j", (text, name, does) =>
  expect(matchesName(name, text)).toBe(does),
);

test("the files are sorted by descending name or by newest time", () => {
  const files = ["a.txt", "B.txt", "b.txt"].map((name, create_at) => ({ name, create_at }) as FileInfo);
  const list = (order: "name" | "time") => findFiles(files, "", order).map(({ name }) => name);
  expect(list("name")).toEqual(["b.txt", "a.txt", "B.txt"]);
  expect(list("time")).toEqual(["b.txt", "B.txt", "a.txt"]);
});
