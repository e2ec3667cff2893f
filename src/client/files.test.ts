import { Client1 } from "./client1";
import { getFileDownloadUrl, getFormattedFileSize, lookupMimeType } from "./files";

test.each([
  [0, "0 B"],
  [1024, "1024 B"],
  [1025, "1 KB"],
  [1.5 * 1024 ** 2, "1 MB"],
  [1024 ** 3, "1024 MB"],
  [3000 * 1024 ** 4, "3000 TB"],
])("%d bytes are shown as %s", (size, text) => {
  expect(getFormattedFileSize({ size })).toBe(text);
});

test.each([
  ["报告.v2.PDF", "application/pdf"],
  ["jpg", "image/jpeg"],
  ["notes.unheard", "application/octet-stream"],
])("the MIME type of %s is %s", (name, type) => {
  expect(lookupMimeType(name)).toBe(type);
});

test("file URLs follow a change of server", () => {
  Client1.setUrl("https://one");
  Client1.setUrl("https://two");
  expect(getFileDownloadUrl(7)).toBe("https://two/api/v1/files/7?download=1");
});
