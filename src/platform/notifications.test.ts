import * as Notifications from "expo-notifications";

import { onNotificationTap, takeLaunchNotification } from "./notifications";

jest.unmock("@/platform/notifications");
jest.mock("expo-notifications", () => {
  let last: unknown = null;
  let notifyListener = (_: unknown) => {};
  return {
    setNotificationHandler() {},
    getLastNotificationResponse: () => last,
    clearLastNotificationResponse: () => (last = null),
    addNotificationResponseReceivedListener(listener: typeof notifyListener) {
      notifyListener = listener;
      return { remove: () => (notifyListener = () => {}) };
    },
    tap(identifier: string, request: object) {
      last = { notification: { date: 1, request: { identifier, ...request } } };
      notifyListener(last);
    },
  };
});
const { tap } = Notifications as unknown as { tap: (identifier: string, request: object) => void };

const data = { enterprise_id: "e1", channel_id: "c1" };

test.each([
  ["Android", { content: { data }, trigger: { type: "push" } }],
  ["iOS", { content: { data: null }, trigger: { type: "push", payload: { aps: {}, ...data } } }],
])("a tapped %s notification is delivered once, at launch or while the app runs", async (system, request) => {
  tap(system, request);
  expect(await takeLaunchNotification()).toMatchObject(data);
  expect(await takeLaunchNotification()).toBeNull();
  // The phone restores the app and reports the same tap again.
  tap(system, request);
  expect(await takeLaunchNotification()).toBeNull();

  const listener = jest.fn();
  const stop = onNotificationTap(listener);
  tap(system, request);
  expect(listener).not.toHaveBeenCalled();
  tap(`${system} 2`, request);
  expect(listener).toHaveBeenCalledWith(expect.objectContaining(data));
  expect(await takeLaunchNotification()).toBeNull();
  stop();
});
