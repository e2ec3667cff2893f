import { isOpenable } from "./links";

test.each([
  ["https://a.example/x", true],
  ["HTTP://a.example", true],
  ["mailto:li@a.example", true],
  ["tel:10086", true],
  ["javascript:alert(1)", false],
  [" javascript:alert(1)", false],
  ["file:///etc/hosts", false],
  ["intent://x#Intent;end", false],
  ["a.example", false],
])("%s may be opened: %s", (url, openable) => expect(isOpenable(url)).toBe(openable));
