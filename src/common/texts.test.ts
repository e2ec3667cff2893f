import { ellipsisMiddle, getUUID, shortStr, toTitleCase } from "./texts";

test("random ids have the given length and digits", () => {
  expect(getUUID()).toMatch(/^[0-9A-F]{16}$/);
  expect(getUUID(500, 62)).toMatch(/^[0-9A-Za-z]{500}$/);
  expect(getUUID(500, 2)).toMatch(/^[01]{500}$/);
});

test.each([
  ["123456", 4, "123...", "12…56"],
  ["1234", 4, "1234", "1234"],
  ["1234567890", 5, "1234...", "12…890"],
  ["12", 0, "...", "…"],
  ["", 4, "", ""],
])("%j cut to %d characters is %j, or %j when cut in the middle", (text, max, atEnd, inMiddle) => {
  expect([shortStr(text, max), ellipsisMiddle(text, max)]).toEqual([atEnd, inMiddle]);
});

test("a title has a capital letter at the start of each word", () => {
  expect(toTitleCase("the QUICK  fox's (den) été")).toBe("The Quick  Fox's (Den) éTé");
});
