import { chooseViewer } from "./chooseViewer";

const fileUrl = "https://own.example/api/v1/files/7";
const preview = `https://own.example/preview/preview.html?url=${encodeURIComponent(fileUrl)}&ext=`;
const choose = (os: string, extension: string, mime_type = "", settings = {}) =>
  chooseViewer(
    { extension, mime_type },
    { os, fileUrl, FileURL: "https://own.example/preview/", ...settings },
  );

test.each([
  ["ios", "docx", "", fileUrl],
  ["android", "docx", "", `${preview}docx`],
  ["android", "PDF", "application/pdf", `${preview}PDF`],
  ["android", "md", "text/plain", `${preview}md`],
  ["web", "xlsx", "", `${preview}xlsx`],
  // An extension may contain any characters, because users name the files.
  ["android", "a&url=x#", "text/plain", `${preview}a%26url%3Dx%23`],
])("on %s, a .%s file (%s) opens as a web page", (os, extension, type, uri) => {
  expect(choose(os, extension, type)).toEqual({ kind: "page", uri });
});

test("the viewer depends on the device, the file type and the service's settings", () => {
  expect(choose("android", "pdf")).toEqual({ kind: "document", type: "application/pdf" });
  for (const [os, extension] of [
    ["web", "html"],
    ["web", "csv"],
    ["ios", "txt"],
  ] as const)
    expect(choose(os, extension)).toEqual({ kind: "document", type: "text/plain" });
  expect(choose("android", "md")).toBeNull();
  expect(choose("android", "docx", "", { FileURL: undefined })).toBeNull();
  const cors = { FileURL: "https://own.example/preview", EnableFileCors: "true" };
  expect(choose("android", "docx", "", cors)).toEqual({
    kind: "page",
    uri: `${preview}docx&withCredentials=true`,
  });
});
