import type { TaskViewRange } from "@/client/routes/progress";
import type { StaffView } from "@/records/organisation";

import { chooseRow, getValidChoice, makeSources, trackPackage } from "./memberSources";
import type { MemberChoice } from "./teamFilter";

const department = (id: number, member_ids: string[] | null, more = {}) => ({
  id,
  parent_id: 0,
  name: `d${id}`,
  member_ids,
  ...more,
});
const range = {
  subordinate: department(-1, ["a", "me"]),
  range: department(-2, ["c"]),
  departments: [
    department(1, ["a", "me"], {
      roles_map: { Manager: "m" },
      children: [department(2, ["b"], { roles_map: { Manager: "me" }, children: null }), department(3, null)],
    }),
  ],
} as unknown as TaskViewRange;
const sources = makeSources(range, "me");

test("the departments leave out the user, and a choice leaves out those who are gone", () => {
  expect(sources.departments[0]).toMatchObject({
    member_ids: ["a", "m"],
    children: [{ member_ids: ["b"] }, { member_ids: [] }],
  });
  expect(getValidChoice(sources)).toEqual({ source: "subordinates", ids: ["a", "me"] });
  expect(getValidChoice(makeSources({ range: range.range }, "me"))).toEqual({
    source: "ranges",
    ids: ["c"],
  });
  expect(getValidChoice(makeSources({}, "me"))).toBeUndefined();
  const choice = { source: "departments" as const, ids: ["b", "gone", "m"] };
  expect(getValidChoice(sources, choice)).toEqual({ ...choice, ids: ["b", "m"] });
});

const getRows = (choice?: MemberChoice) =>
  trackPackage(
    "departments",
    sources.departments,
    { a: { name: "甲", nickname: "" } as StaffView },
    new Set(["departments/department/1/0-d1", "departments/department/3/0-d3"]),
    choice,
  );

test("an open department lists its subdepartments before its members", () => {
  const rows = getRows({ source: "departments", ids: ["a", "b"] });
  expect(rows.map(({ title, indent, mark, isExpanded }) => [title, indent, mark, isExpanded])).toEqual([
    ["d1", 0, "some", true],
    ["d2", 1, "all", false],
    ["d3", 1, "none", undefined],
    ["甲", 1, "all", undefined],
    ["-", 1, "none", undefined],
  ]);
});

test.each([
  ["a department with its subdepartments", undefined, 0, false, ["a", "m", "b"]],
  ["only the direct members in a large company", undefined, 0, true, ["a", "m"]],
  ["a department that is fully chosen", ["a", "b"], 1, false, ["a"]],
  ["a department that is partly chosen", ["b"], 0, false, ["b", "a", "m"]],
  ["a person", ["b"], 3, false, ["b", "a"]],
])("a tap adds or removes the right members: %s", (_case, ids, row, isLimited, chosen) => {
  const choice = ids && { source: "departments" as const, ids };
  expect(chooseRow(getRows(choice)[row]!, choice, isLimited)).toEqual({ source: "departments", ids: chosen });
});

test("a choice among the departments replaces one from another source", () => {
  const choice = { source: "subordinates" as const, ids: ["b", "c"] };
  expect(chooseRow(getRows(choice)[3]!, choice, false).ids).toEqual(["a"]);
});
