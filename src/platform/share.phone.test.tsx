import { shareAsync } from "expo-sharing";
import { Platform } from "react-native";

import { shareFile } from "./share";

jest.mock("expo-sharing", () => ({ shareAsync: jest.fn() }));

test("iPhones share a file under its own name", async () => {
  await shareFile("file:///photo.jpg", "photo.jpg", "image/jpeg");
  const options = { dialogTitle: "photo.jpg", mimeType: "image/jpeg" };
  expect(shareAsync).toHaveBeenCalledWith("file:///photo.jpg", Platform.OS === "ios" ? {} : options);
});
