import { Client1 } from "@/client/client1";
import { alert } from "@/navigation/alert";
import { FileLogger } from "@/platform/fileLog";
import { handleUncaughtErrors } from "@/platform/uncaughtErrors";
import { logError } from "@/store/errors/logError";
import type { AppStore } from "@/store/types";

import { initializeErrorHandling } from "./errorHandler";

jest.mock("@/navigation/alert");
jest.mock("@/platform/uncaughtErrors");
jest.mock("@/realtime/socket", () => ({ close: () => "close" }));
jest.mock("@/actions/session/general", () => ({ purgeOfflineStore: () => "purge" }));
jest.mock("@/store/errors/logError", () => ({ logError: jest.fn((error) => error) }));

const done: string[] = [];
const dispatch = jest.fn(async (action) => void (typeof action === "string" && done.push(action)));
initializeErrorHandling({ dispatch } as unknown as AppStore);
const { onError, onRejection } = jest.mocked(handleUncaughtErrors).mock.calls[0]![0];

beforeEach(() => {
  jest.clearAllMocks();
  done.length = 0;
  Client1.setUrl("https://a.example");
});

test("fatal errors show a single alert, which purges the store", async () => {
  onError(new Error("one"), true);
  onError(new Error("two"), true);
  expect(logError).toHaveBeenCalledTimes(2);
  expect(alert).toHaveBeenCalledTimes(1);
  const [title, , buttons, options] = jest.mocked(alert).mock.calls[0]!;
  expect([title, buttons!.length, options]).toEqual(["发生未知错误", 1, { cancelable: false }]);
  buttons![0]!.onPress!();
  await new Promise(process.nextTick);
  expect(done).toEqual(["close", "close", "purge"]);
  onError(new Error("later"), true);
  expect(alert).toHaveBeenCalledTimes(2);
});

test("a non-fatal error shows no alert, and is reported only with a server", async () => {
  onError("a thrown text", true);
  onError(new Error("minor"), false);
  Client1.setUrl("");
  onRejection(new Error("nobody waited"));
  expect(alert).not.toHaveBeenCalled();
  expect(logError).toHaveBeenCalledTimes(2);
  expect(done).toEqual(["close", "close"]);
  expect(await FileLogger.readEnd(5000)).toContain('"message":"nobody waited"');
});
