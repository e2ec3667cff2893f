import { isTooLong, clampNumber } from "./clampNumber";

test.each([
  ["9", 12, 9],
  ["13", 12, 12],
  ["12.5", 24, 12.5],
  ["130", 12, "too long"],
  ["9", 8, 8],
  ["7.5", 8, 7.5],
  ["10", 8, "too long"],
  ["-1", 12, 0],
  ["", 12, 0],
  ["x", 12, undefined],
  ["Infinity", 0, undefined],
  ["500", 0, 500],
])("typed hours of %j with a maximum of %j become %j", (text, max, expected) => {
  const limits = { minValue: 0, ...(max && { maxValue: max, maxLength: String(max).length }) };
  expect(isTooLong(text, limits) ? "too long" : clampNumber(text, limits)).toBe(expected);
});
