import { fireEvent, render, waitFor } from "@testing-library/react-native";
import { Image } from "expo-image";
import { Platform } from "react-native";

import { deleteFile } from "./files";
import { CachedImage } from "./image";

jest.mock("./files", () => ({ deleteFile: jest.fn() }));
jest.mock("./network", () => ({ onConnectionChange: () => () => {} }));

test("only on Android, a picture that cannot be drawn is deleted from the cache", async () => {
  jest.spyOn(Image, "getCachePathAsync").mockResolvedValue("/cache/a.0");
  const onError = jest.fn();
  const { getByTestId } = render(
    <CachedImage testID="picture" source={{ uri: "http://a" }} onError={onError} />,
  );
  fireEvent(getByTestId("picture"), "error", { nativeEvent: {} });
  await waitFor(() => expect(onError).toHaveBeenCalled());
  expect(jest.mocked(deleteFile).mock.calls).toEqual(
    Platform.OS === "android" ? [["file:///cache/a.0"]] : [],
  );
});
