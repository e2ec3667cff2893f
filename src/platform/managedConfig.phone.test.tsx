import { enableAppSwitcherProtectionAsync } from "expo-screen-capture";
import { Platform } from "react-native";

import { devicePolicy } from "./devicePolicy";
import { ManagedConfigModule } from "./managedConfig";

jest.mock("expo-screen-capture", () => ({ enableAppSwitcherProtectionAsync: jest.fn() }));
jest.mock("./devicePolicy", () => ({ devicePolicy: { hideScreen: jest.fn() } }));

test("Android hides the screen without the library that detects screenshots", async () => {
  await ManagedConfigModule.blurAppScreen(true);
  const isAndroid = Platform.OS === "android";
  expect(devicePolicy?.hideScreen).toHaveBeenCalledTimes(isAndroid ? 1 : 0);
  expect(enableAppSwitcherProtectionAsync).toHaveBeenCalledTimes(isAndroid ? 0 : 1);
});
