import {
  isValidDomain,
  isValidEmail,
  isValidLandline,
  isValidPassword,
  isValidPhone,
  isValidStaffName,
  isValidVerifyCode,
  normalizeMobileNumber,
} from "@/common/validators";

const cases: [(text: string) => boolean, string[], string[]][] = [
  [
    isValidPhone,
    ["13800138000", "0571-88886666", "1"],
    ["", "+8613800138000", "01-234", "0571-", "1".repeat(17), "138 0013"],
  ],
  [isValidLandline, ["0571-88886666", "1".repeat(20)], ["", "a1"]],
  [isValidPassword, ["abcd1234", "a1!@#$%^&*"], ["abcdefgh", "12345678", "abc123", "a1".repeat(10) + "x"]],
  [isValidVerifyCode, ["012345"], ["12345", "1234567", "12345a"]],
  [isValidStaffName, ["王伟", "x".repeat(32)], ["王", "x".repeat(33)]],
  [
    isValidDomain,
    ["a.b", "www.example.com", "https://example.com:8080", "example.com/index.html"],
    ["example", "HTTP://example.com", "example.com/", "example.com/index", "-a.com", "a.b\n"],
  ],
  [isValidEmail, ["a@b"], ["a b@c", "a,b@c", "a@b@c", "@b", "a@"]],
];

test.each(cases)("%p accepts valid texts and refuses others", (isValid, valid, invalid) => {
  expect(valid.filter((text) => !isValid(text))).toEqual([]);
  expect(invalid.filter((text) => isValid(text))).toEqual([]);
});

test("a typed or pasted mobile number loses its country code and separators", () => {
  const type = (keys: string) =>
    [...keys].reduce((text, key) => normalizeMobileNumber(text + key).slice(0, 11), "");
  const written = ["+86 138 0013 8000", "138-0013-8000", "１３８００１３８０００"];
  expect(new Set([...written.map(normalizeMobileNumber), ...written.map(type)])).toEqual(
    new Set(["13800138000"]),
  );
  expect(normalizeMobileNumber("0571-8888 6666")).toBe("0571-8888 6666");
});

test("an absent phone number is valid, an absent landline is not", () => {
  expect(isValidPhone(undefined)).toBe(true);
  expect(isValidLandline(undefined)).toBe(false);
});

test("a long invalid domain is refused without delay", () => {
  const start = performance.now();
  expect(isValidDomain(`${"a-".repeat(31)}.${"a".repeat(180)}!`)).toBe(false);
  expect(performance.now() - start).toBeLessThan(50);
});
