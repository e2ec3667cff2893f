import { parseAnyToNum, parseToType } from "./parse";

test.each([
  [
    ["1", 2],
    ["1", "2"],
  ],
  [
    [1, "2"],
    [1, 2],
  ],
  ["1", "1"],
  [0, 0],
  [[], null],
  [[null, 1], null],
  [{}, null],
])("%j converted to the type of its first element is %j", (value, expected) => {
  expect(parseToType(value)).toEqual(expected);
});

test.each([
  [1.5, 1.5],
  ["1.5", 1.5],
  [" ", 0],
  ["1 day", null],
  [NaN, null],
  [null, null],
  [true, null],
])("%p converted to a number is %j", (value, expected) => {
  expect(parseAnyToNum(value)).toBe(expected);
});
