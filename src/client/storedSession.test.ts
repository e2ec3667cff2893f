import { RuntimeState } from "@/navigation/runtimeState";
import * as credentials from "@/platform/credentials";
import { FileLogger } from "@/platform/fileLog";
import * as storage from "@/platform/storage";

import { Client1 } from "./client1";
import {
  getAppCredentials,
  readAppCredentials,
  removeAppCredentials,
  setAppCredentials,
} from "./storedSession";

const mockStored = new Map<string, unknown>();

jest.mock("@/platform/cookies", () => ({ getCookies: async () => ({}), clearCookies: async () => {} }));
jest.mock("@/platform/fileLog", () => ({ FileLogger: { info: jest.fn(), error: jest.fn() } }));
jest.mock("@/platform/storage", () => ({
  getItem: jest.fn(async (key: string) => mockStored.get(key) ?? null),
  setItem: jest.fn(async (key: string, value: string) => void mockStored.set(key, value)),
  removeItem: jest.fn(async (key: string) => void mockStored.delete(key)),
}));
jest.mock("@/platform/credentials", () => ({
  getCredentials: jest.fn(async (server: string) => mockStored.get(server) ?? null),
  setCredentials: jest.fn(
    async (server: string, username: string, password: string) =>
      void mockStored.set(server, { server, username, password }),
  ),
  removeCredentials: jest.fn(async (server: string) => void mockStored.delete(server)),
}));

const server = "https://host";
const readClientSession = () => [
  Client1.getUrl(),
  Client1.getUserId(),
  Client1.getToken(),
  Client1.getCSRF(),
];

beforeEach(async () => {
  mockStored.clear();
  Client1.setUrl("");
  await removeAppCredentials();
  jest.clearAllMocks();
});

test("a stored session is restored completely", async () => {
  await setAppCredentials("device", "user", "token", "csrf", server);
  expect(await readAppCredentials()).toMatchObject({ token: "token" });
  expect(readClientSession()).toEqual(["", "", "", null]);

  await getAppCredentials();
  expect(readClientSession()).toEqual([server, "user", "token", "csrf"]);
  expect(RuntimeState.deviceToken).toBe("device");
});

test("absent values of a stored session are read as empty", async () => {
  await setAppCredentials(undefined, "user", "token", null, server);
  expect(await readAppCredentials()).toMatchObject({ deviceToken: "", csrf: "" });

  mockStored.set(server, { server, username: "undefined, user, null", password: "token" });
  expect(await readAppCredentials()).toMatchObject({ deviceToken: "", userId: "user", csrf: "" });

  mockStored.set(server, { server, username: ", user, ", password: "undefined" });
  expect(await getAppCredentials()).toBeNull();

  jest.mocked(credentials.getCredentials).mockRejectedValueOnce(new Error("locked"));
  expect(await getAppCredentials()).toBeNull();
});

test.each([
  ["", "token", server],
  ["user", "", server],
  ["user", "token", ""],
])("an incomplete session (%j, %j, %j) is not stored", async (userId, token, url) => {
  await setAppCredentials("device", userId, token, "csrf", url);
  expect(mockStored.size).toBe(0);
});

test("a removed session stays removed even when a store fails", async () => {
  await setAppCredentials("device", "user", "token", "csrf", server);
  await getAppCredentials();
  jest.mocked(credentials.removeCredentials).mockRejectedValueOnce(new Error("locked"));
  const removal = removeAppCredentials();
  expect(readClientSession()).toEqual([server, "", "", null]);
  await removal;
  expect(await getAppCredentials()).toBeNull();
  expect(FileLogger.error).toHaveBeenCalledTimes(1);

  await setAppCredentials("device", "user", "token", "csrf", server);
  await getAppCredentials();
  jest.mocked(storage.removeItem).mockRejectedValueOnce(new Error("full"));
  await removeAppCredentials();
  expect(await getAppCredentials()).toBeNull();
});

test("a session that cannot be stored does not leave the previous user's in place", async () => {
  await setAppCredentials("device", "old", "old", "old", server);
  jest.mocked(credentials.setCredentials).mockRejectedValueOnce(new Error("full"));
  await setAppCredentials("device", "new", "new", "new", server);
  expect(await readAppCredentials()).toBeNull();
});

test("a sign-in right after the sign-out keeps its session", async () => {
  await setAppCredentials("device", "old", "old", "old", server);
  const removal = removeAppCredentials();
  await setAppCredentials("device", "new", "new", "new", server);
  await removal;
  expect(await readAppCredentials()).toMatchObject({ userId: "new" });
});

test("a sign-out keeps the session that another tab has stored", async () => {
  await setAppCredentials("device", "user", "token", "csrf", server);
  await getAppCredentials();
  await setAppCredentials("device", "other", "other", "csrf", server);
  await removeAppCredentials();
  expect(readClientSession()).toEqual([server, "", "", null]);
  expect(await readAppCredentials()).toMatchObject({ userId: "other" });
});
