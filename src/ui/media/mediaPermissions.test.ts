import { Platform } from "react-native";

import { alert } from "@/navigation/alert";
import { checkPermission, requestPermission } from "@/platform/permissions";
import { StoreHolder } from "@/store/storeHolder";
import { makeStore } from "@/testing/makeStore";

import { hasCameraPermission } from "./mediaPermissions";

jest.mock("@/navigation/alert");
jest.mock("@/platform/permissions");

/** Android reports "blocked" only in response to a request. On iOS, checking the permission is enough. */
test.each([
  ["android", "denied", "blocked", false, 1],
  ["android", "denied", "denied", false, 0],
  ["android", "denied", "granted", true, 0],
  ["ios", "denied", "blocked", false, 0],
  ["ios", "blocked", "blocked", false, 1],
  ["ios", "limited", "blocked", true, 0],
] as const)(
  "the camera permission is checked on %s: %s, then %s",
  async (system, status, response, isGranted, alertCount) => {
    const { OS } = Platform;
    Platform.OS = system;
    StoreHolder.store = makeStore();
    jest.mocked(alert).mockClear();
    jest.mocked(checkPermission).mockResolvedValue(status);
    jest.mocked(requestPermission).mockResolvedValue(response);
    expect(await hasCameraPermission()).toBe(isGranted);
    expect(alert).toHaveBeenCalledTimes(alertCount);
    Platform.OS = OS;
  },
);

test("until Android 9, the camera also needs the permission to store files", async () => {
  const { OS } = Platform;
  Platform.OS = "android";
  const version = jest.spyOn(Platform, "Version", "get").mockReturnValue(28);
  jest.mocked(alert).mockClear();
  jest.mocked(checkPermission).mockImplementation(async (kind) => (kind === "camera" ? "granted" : "denied"));
  jest.mocked(requestPermission).mockResolvedValue("blocked");
  expect(await hasCameraPermission()).toBe(false);
  expect(alert).toHaveBeenCalledTimes(1);
  version.mockRestore();
  Platform.OS = OS;
});
