import type { StaffView } from "@/records/organisation";

import { findTypedAtSign, getMentionIds } from "./mentions";

test.each([
  ["", "@", 0],
  ["开会", "开会＠", 2],
  ["ab", "a@b", 1],
  ["a@b", "a@@b", 2],
  ["axb", "a@b", 1],
  ["a@b", "a@", -1],
  ["xa@b", "@b", -1],
  ["a@b", "a@bc", -1],
  ["", "a@b", -1],
  ["去", "去 @李四 ", -1],
])("from %j to %j the at sign was typed at %i", (before, after, at) => {
  expect(findTypedAtSign(before, after)).toBe(at);
});

test("a mention lasts while its whole text stands in the message", () => {
  const staff = (name: string, nickname = "") => ({ name, nickname }) as StaffView;
  const members = new Map([
    ["a", staff("张三")],
    ["b", staff("李雷", "小李")],
  ]);
  expect(getMentionIds("@小李(李雷) 和 @张三 ，开会", members)).toEqual(["a", "b"]);
  expect(getMentionIds("@张三丰 @小李 ", members)).toEqual([]);
});
