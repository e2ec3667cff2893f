import { pickPhotos } from "@/platform/imagePicker";

import { getLocalFilePathFromFile } from "./cache";
import {
  buildAvatarUploadData,
  buildFileForPreview,
  buildFileUploadData,
  buildFileUploadDataFromPendingPostFile,
} from "./uploadData";

jest.mock("expo-image-picker", () => ({
  launchImageLibraryAsync: async () => ({
    assets: [{ uri: "file:///1.jpeg", fileName: "IMG_1.HEIC", mimeType: "image/heic", fileSize: 1 }],
  }),
  UIImagePickerPreferredAssetRepresentationMode: {},
}));
jest.mock("expo-image-manipulator", () => ({}));
jest.mock("@/platform/files", () => ({ joinPath: (folder: string, name: string) => `${folder}/${name}` }));
jest.mock("@/platform/image", () => ({}));

test("a downloaded file keeps its name and stays in its folder", () => {
  const describe = (name: string, extension = "", mime_type = "") =>
    getLocalFilePathFromFile("Documents", { id: 7, name, extension, mime_type });
  expect(describe("a.pdf.pdf", "pdf")).toBe("Documents/a.pdf-7.pdf");
  expect(describe("报告", "", "image/png")).toBe("Documents/报告-7.png");
  expect(describe("")).toBe("Documents/7");
  expect(describe(null as never, "png")).toBe("Documents/7.png");
  expect(describe("../../store.json", "json")).toBe("Documents/.._.._store-7.json");
});

test("a picked file is uploaded under its own name and type, a HEIC photo as JPEG", () => {
  const heic = buildFileUploadData({ uri: "file:///a/x", name: "heic.HEIC", type: "image/heic", size: 1 });
  expect(buildFileUploadDataFromPendingPostFile(heic)).toEqual({
    uri: "file:///a/x",
    name: "heic.jpg",
    type: "image/jpeg",
  });
  const picture = { filename: "IMG 1.png", mime: "image/png", size: 1, width: 1, height: 1 };
  const inBrowser = buildFileForPreview({ ...picture, path: "blob:http://host/1-2" });
  expect(buildFileUploadDataFromPendingPostFile(inBrowser)).toMatchObject({
    name: "IMG 1.png",
    type: "image/png",
  });
});

test("a picked HEIC photo keeps its MIME type, so that the upload converts it", async () => {
  const { images } = await pickPhotos(1);
  expect(buildAvatarUploadData(images[0]!)).toMatchObject({ filename: "IMG_1.jpg", mimeType: "image/heic" });
});
