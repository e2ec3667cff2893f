import { Platform } from "react-native";

import { Client1 } from "@/client/client1";
import { readAppCredentials } from "@/client/storedSession";
import { alert } from "@/navigation/alert";
import { ManagedConfigModule } from "@/platform/managedConfig";
import { StoreHolder } from "@/store/storeHolder";
import type { AppStore } from "@/store/types";

import { ManagedConfiguration } from "./managedConfiguration";

jest.mock("@/client/storedSession");
jest.mock("@/navigation/alert");
jest.mock("@/platform/managedConfig", () => ({
  ManagedConfigModule: {
    getConfig: jest.fn(async () => ({})),
    isDeviceSecure: jest.fn(async () => true),
    authenticate: jest.fn(async () => {}),
    supportsFaceId: jest.fn(async () => false),
    blurAppScreen: jest.fn(async () => {}),
    goToSecuritySettings: jest.fn(async () => {}),
    quitApp: jest.fn(),
  },
}));

const device = jest.mocked(ManagedConfigModule);
/** Receives the plain actions, but no thunks. */
const dispatched = jest.fn();
const dispatch = (action: unknown) => (typeof action === "function" ? action(dispatch) : dispatched(action));

beforeEach(() => {
  jest.clearAllMocks();
  jest.mocked(readAppCredentials).mockResolvedValue(null);
  device.getConfig.mockResolvedValue({});
  device.isDeviceSecure.mockResolvedValue(true);
  device.authenticate.mockResolvedValue();
  const state = { entities: { users: { currentUserId: "", profiles: {} } } };
  StoreHolder.store = { dispatch, getState: () => state } as unknown as AppStore;
});

test("an unmanaged phone has no restrictions", async () => {
  const handler = new ManagedConfiguration();
  await handler.handleManagedConfig();
  expect(handler).toMatchObject({ enabled: false, inAppPinCode: false, vendor: null });
  expect(dispatched).not.toHaveBeenCalled();
});

test("managed sign-in fields are preset only without a stored session", async () => {
  device.getConfig.mockResolvedValue({
    serverUrl: "https://a.example/",
    username: "li",
    inAppPinCode: "TRUE",
    blurApplicationScreen: "true",
  });
  const handler = new ManagedConfiguration();
  jest.mocked(readAppCredentials).mockResolvedValueOnce({} as never);
  await handler.handleManagedConfig();
  expect(dispatched).not.toHaveBeenCalled();

  await handler.handleManagedConfig();
  expect(dispatched.mock.calls.map(([action]) => action)).toEqual([
    expect.objectContaining({ serverUrl: "https://a.example/" }),
    expect.objectContaining({ loginId: "li" }),
  ]);
  expect(Client1.getUrl()).toBe("https://a.example");
  expect(handler).toMatchObject({ enabled: true, inAppPinCode: false, vendor: "QEL" });
  expect(device.blurAppScreen).toHaveBeenCalledWith(true);

  device.getConfig.mockResolvedValue({});
  await handler.handleManagedConfig();
  expect(handler).toMatchObject({ enabled: true, blurApplicationScreen: true });
});

test("a failed authentication quits the app", async () => {
  const handler = new ManagedConfiguration();
  expect(await handler.handleAuthentication()).toBe(true);
  expect(device.authenticate).toHaveBeenCalledWith("被 QEL 安全保护");
  expect(device.quitApp).not.toHaveBeenCalled();

  device.authenticate.mockRejectedValueOnce(new Error("cancelled"));
  expect(await handler.handleAuthentication()).toBe(false);
  device.isDeviceSecure.mockRejectedValueOnce(new Error("broken"));
  expect(await handler.handleAuthentication()).toBe(false);
  expect(device.quitApp).toHaveBeenCalledTimes(2);
});

test("the time in the passcode screen does not count as time away", async () => {
  let pass = () => {};
  device.authenticate.mockReturnValueOnce(new Promise((resolve) => (pass = resolve)));
  const handler = new ManagedConfiguration();
  const check = handler.handleAuthentication();
  handler.inBackgroundSince = 1;
  await new Promise(process.nextTick);
  pass();
  expect(await check).toBe(true);
  expect(handler.inBackgroundSince).toBeNull();
});

test("Android without a screen lock offers the settings or quits the app", async () => {
  Platform.OS = "android";
  device.isDeviceSecure.mockResolvedValue(false);
  const check = new ManagedConfiguration().handleAuthentication();
  await new Promise(process.nextTick);
  const [title, message, buttons = []] = jest.mocked(alert).mock.calls[0]!;
  expect([title, message, ...buttons.map(({ text }) => text)]).toEqual([
    "被 QEL 封锁",
    "This device must be secured with a screen lock to use QEL.",
    "Go to settings",
    "退出",
  ]);
  buttons[0]!.onPress!();
  expect(device.goToSecuritySettings).toHaveBeenCalled();
  expect(device.quitApp).not.toHaveBeenCalled();
  buttons[1]!.onPress!();
  expect(await check).toBe(false);
  expect(device.quitApp).toHaveBeenCalled();
  Platform.OS = "ios";
});
