import type { StaffView } from "@/records/organisation";

import { findTypedAtSign, getMentionsAfterEdit, getMentionIds } from "./mentions";

test.each([
  ["", "@", 0],
  ["开会", "开会＠", 2],
  ["ab", "a@b", 1],
  ["a@b", "a@@b", 1],
  ["a@b", "a@@b", 2],
  ["axb", "a@b", 1],
  ["a@b", "a@", -1],
  ["xa@b", "@b", -1],
  ["a@b", "a@bc", -1],
  ["", "a@b", -1],
  ["去", "去 @李四 ", -1],
])("an @ typed between %j and %j is found at %i", (before, after, at) => {
  expect(findTypedAtSign({ before, after, cursor: at })).toBe(at);
});

test("an @ typed before a mention is found even if the last known cursor is out of date", () => {
  expect(findTypedAtSign({ before: "好@王五 ", after: "好@@王五 ", cursor: 0 })).toBe(1);
});

const staff = (user_id: string, name: string, nickname = "") => ({ user_id, name, nickname }) as StaffView;
const people = [staff("a", "张三"), staff("b", "李雷", "小李"), staff("c", "John"), staff("d", "John Smith")];

test.each([
  ["@小李(李雷) 和@张三，开会", ["b", "a"]],
  ["@张三丰 @小李 @李雷", []],
  ["@John Smith 与 @John Smith", ["d"]],
  ["@John, @John Smith", ["c", "d"]],
])("the message %j mentions %j", (text, ids) => expect(getMentionIds(text, people)).toEqual(ids));

const namesakes = [staff("1", "张伟"), staff("2", "张伟")] as const;

test.each([
  ["the space between them", "@张伟 @张伟 好", 4, "@张伟@张伟 好", ["1", "2"]],
  ["a letter of the first", "@张伟 @张伟 好", 3, "@张 @张伟 好", ["2"]],
  ["a letter of the second", "@张伟 @张伟 好", 7, "@张伟 @张 好", ["1"]],
  ["the second as a whole", "@张伟 @张伟 好", 8, "@张伟 好", ["1"]],
  ["the first as a whole", "@张伟 @张伟 好", 4, "@张伟 好", ["2"]],
  ["everything", "@张伟 @张伟 好", 9, "", []],
  ["neither, if text is typed before both", "@张伟 @张伟 好", 9, "请@张伟 @张伟 好", ["1", "2"]],
  ["neither, if a corrected text is pasted", "@张伟 @张伟 好", 9, "请@张伟、@张伟 看", ["1", "2"]],
  ["the second, if the first is mentioned again", "@张伟 @张伟 @张伟 好", 8, "@张伟 @张伟 好", ["1", "1"]],
])("an edit removes only the mention of the namesake it touches: %s", (_, before, cursor, after, ids) => {
  const left = getMentionsAfterEdit({ before, after, cursor }, namesakes, []);
  expect(left.map(({ user_id }) => user_id)).toEqual(ids);
});
