import { ImageManipulator } from "expo-image-manipulator";

import { appendFile, type LocalFile } from "./filePart";

jest.mock("expo-image-manipulator", () => ({
  ImageManipulator: { manipulate: jest.fn() },
  SaveFormat: { JPEG: "jpeg" },
}));

const release = () => {};
const renderAsync = jest.fn(async () => ({ release, saveAsync: async () => ({ uri: "file:///new.jpg" }) }));
jest.mocked(ImageManipulator.manipulate).mockReturnValue({ release, renderAsync } as never);

async function partOf(file: LocalFile) {
  const append = jest.fn();
  await appendFile({ append } as unknown as FormData, "file", file);
  return append.mock.calls[0][1];
}

test("HEIC and HEIF pictures are uploaded as JPEG, other files unchanged", async () => {
  const plain = { uri: "file:///1.jpg", name: "1.jpg", type: "image/jpeg" };
  expect(await partOf(plain)).toBe(plain);
  const chosen = { uri: "file:///IMG_1.HEIC", name: "IMG_1.jpg", type: "image/jpeg" };
  expect(await partOf(chosen)).toEqual({ uri: "file:///new.jpg", name: "IMG_1.jpg", type: "image/jpeg" });
  const fromAlbum = { uri: "file:///2.jpeg", name: "2.jpeg", type: "image/heif" };
  expect(await partOf(fromAlbum)).toEqual({ uri: "file:///new.jpg", name: "2.jpeg", type: "image/jpeg" });

  renderAsync.mockRejectedValueOnce(new Error("unknown format"));
  expect(await partOf(chosen)).toBe(chosen);
});
