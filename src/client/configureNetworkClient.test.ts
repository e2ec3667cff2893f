import { Platform } from "react-native";

import { sendRequest } from "@/platform/http";
import { ManagedConfigModule } from "@/platform/managedConfig";

import { configureNetworkClient } from "./configureNetworkClient";
import { rest } from "./requests";

jest.mock("@/platform/deviceInfo", () => ({ appVersion: "1.2.3", getUserAgent: async () => "Phone" }));
jest.mock("@/platform/http");
jest.mock("@/platform/managedConfig", () => ({
  ManagedConfigModule: { getConfig: jest.fn(async () => ({})), onChange: jest.fn() },
}));

test("the configuration of a managed phone sets the request timeout, also when it changes later", async () => {
  const nextRequest = async () => {
    await rest.doFetch("https://host").catch(() => {});
    return jest.mocked(sendRequest).mock.lastCall![1];
  };
  jest.mocked(sendRequest).mockRejectedValue(new Error("no network"));
  await configureNetworkClient();
  expect(await nextRequest()).toMatchObject({
    timeout: 30_000,
    headers: { "User-Agent": "Phone Qel-ios/1.2.3" },
  });

  const [change] = jest.mocked(ManagedConfigModule.onChange).mock.lastCall!;
  jest.mocked(ManagedConfigModule.getConfig).mockResolvedValueOnce({ timeoutVPN: "90" });
  await change();
  expect((await nextRequest()).timeout).toBe(90_000);
});

test("in browsers, requests carry no user agent of the app", async () => {
  jest.replaceProperty(Platform, "OS", "web");
  const setUserAgent = jest.spyOn(rest, "setUserAgent");
  await configureNetworkClient();
  expect(setUserAgent).not.toHaveBeenCalled();
  jest.restoreAllMocks();
});
