import {
  encodeHeaderURIStringToUTF8,
  fileSizeFormat,
  getAllowedServerMaxFileSize,
  getExtensionFromContentDisposition,
  getExtensionFromMime,
  getFileType,
  isDocument,
  isGif,
} from "./files";

test("file sizes are formatted, and the upload limit defaults to 100 MB", () => {
  const sizes = [0, 1023, 1024, 1536, 1024 ** 2 - 1, 1024 ** 2, 1024 ** 5];
  expect(sizes.map(fileSizeFormat)).toEqual(["", "1023B", "1.00K", "1.50K", "1024.00K", "1.00M", "1024.00T"]);
  expect([{}, { MaxFileSize: "" }, { MaxFileSize: "5000" }].map(getAllowedServerMaxFileSize)).toEqual([
    104857600, 104857600, 5000,
  ]);
});

test("file types and extensions are read from MIME types, headers and names", () => {
  const types = ["image/png; a=b", " IMAGE/PNG", "", "no/such"];
  expect(types.map(getExtensionFromMime)).toEqual(["png", "png", null, null]);
  const headers = [
    'inline;filename="my.photo.JPG";x',
    'attachment;filename="a.png";',
    'inline;filename="a.png"',
  ];
  expect(headers.map(getExtensionFromContentDisposition)).toEqual(["jpg", null, null]);
  expect(["Zip", "ZIP", "docx"].map(getFileType)).toEqual(["compress", "other", "word"]);
  expect([
    isGif({ mime_type: "image/gif;q=1" }),
    isGif({ type: "image/gif" }),
    isGif({ mime_type: null }),
    isDocument({ type: "text/plain" }),
  ]).toEqual([true, false, false, true]);
});

test("a quote in a file name does not end the header value", () => {
  expect(`filename="${encodeHeaderURIStringToUTF8('报"告.txt')}"`).toBe(
    `filename="%E6%8A%A5%22%E5%91%8A.txt"; filename*="utf-8''%E6%8A%A5%22%E5%91%8A.txt"`,
  );
});
