import { authenticateAsync } from "expo-local-authentication";

import { getAppState } from "./appState";
import { ManagedConfigModule } from "./managedConfig";

jest.mock("expo-local-authentication", () => ({ authenticateAsync: jest.fn() }));
jest.mock("./appState", () => ({ getAppState: jest.fn() }));

test("an app in the background asks for the screen lock once, when it is in front again", async () => {
  jest.useFakeTimers();
  jest.mocked(getAppState).mockReturnValue("background");
  jest.mocked(authenticateAsync).mockResolvedValue({ success: true });
  const atStart = ManagedConfigModule.authenticate("reason");
  await jest.advanceTimersByTimeAsync(60_000);
  expect(authenticateAsync).not.toHaveBeenCalled();

  jest.mocked(getAppState).mockReturnValue("active");
  const onReturn = ManagedConfigModule.authenticate("reason");
  await jest.advanceTimersByTimeAsync(1000);
  await Promise.all([atStart, onReturn]);
  expect(authenticateAsync).toHaveBeenCalledTimes(1);
  jest.useRealTimers();
});
