import * as Notifications from "expo-notifications";

import { onNotificationTap, takeLaunchNotification } from "./notifications";

jest.unmock("@/platform/notifications");
jest.mock("expo-notifications", () => {
  let last: unknown = null;
  let hear = (_: unknown) => {};
  return {
    getLastNotificationResponse: () => last,
    clearLastNotificationResponse: () => (last = null),
    addNotificationResponseReceivedListener(listener: typeof hear) {
      hear = listener;
      return { remove: () => (hear = () => {}) };
    },
    tap(request: object) {
      last = { notification: { request } };
      hear(last);
    },
  };
});
const { tap } = Notifications as unknown as { tap: (request: object) => void };

const data = { enterprise_id: "e1", channel_id: "c1" };

test.each([
  ["Android", { content: { data }, trigger: { type: "push" } }],
  ["iOS", { content: { data: null }, trigger: { type: "push", payload: { aps: {}, ...data } } }],
])("the fields of a push on %s, whether its tap starts the app or comes while it runs", (_, request) => {
  tap(request);
  expect(takeLaunchNotification()).toMatchObject(data);
  expect(takeLaunchNotification()).toBeNull();

  const listener = jest.fn();
  const stop = onNotificationTap(listener);
  tap(request);
  expect(listener).toHaveBeenCalledWith(expect.objectContaining(data));
  expect(takeLaunchNotification()).toBeNull();
  stop();
});
