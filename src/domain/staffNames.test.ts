import { getFullNameOfStaff, getFullNameOfStaffs, getSingleName, getSingleNames } from "./staffNames";

const li = { name: "李娜", nickname: "" };
const wang = { name: "王伟", nickname: "老王" };

test("a staff name is the nickname, or both names in full", () => {
  expect([li, wang, undefined].map(getSingleName)).toEqual(["李娜", "老王", undefined]);
  expect([li, wang, undefined].map(getFullNameOfStaff)).toEqual(["李娜", "老王(王伟)", undefined]);
  expect(getSingleNames([li, undefined, wang])).toBe("李娜, 老王");
  expect(getSingleNames([])).toBe("");
  expect(getFullNameOfStaffs([wang, li], "、")).toBe("老王(王伟)、李娜");
});
