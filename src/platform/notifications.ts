import * as Notifications from "expo-notifications";
import { Platform } from "react-native";

import { getDeviceId } from "./deviceId";
import { devicePolicy } from "./devicePolicy";
import { getItem, setItem } from "./storage";

/** What the service has packed into a notification. */
export type NotificationData = Record<string, unknown>;

// The app shows its own while it is in front.
Notifications.setNotificationHandler(null);

/** Asks the user's leave to show notifications. */
export async function initNotifications(): Promise<void> {
  if (Platform.OS === "android") {
    // Android asks only once a channel exists.
    await Notifications.setNotificationChannelAsync("default", {
      name: "消息",
      // eslint-disable-next-line import/namespace -- The rule cannot read how the library exports it.
      importance: Notifications.AndroidImportance.HIGH,
    });
  }
  await Notifications.requestPermissionsAsync();
}

/**
 * The id under which the push service knows this phone. Phones without that service get the id of the
 * installation: sign-in needs an id, though no push will arrive.
 */
export async function getPushDeviceId(): Promise<string> {
  try {
    return String((await Notifications.getDevicePushTokenAsync()).data);
  } catch {
    return getDeviceId();
  }
}

const LAUNCH_KEY = "@launchNotification";
/** Android hands over the tap that started the app each time it restores the app, also days later. */
let launchTap: string | undefined;

const markOf = ({ notification }: Notifications.NotificationResponse) =>
  `${notification.request.identifier} ${notification.date}`;

/** The notification whose tap started the app, or null. It is given once: the interface may start again. */
export async function takeLaunchNotification(): Promise<NotificationData | null> {
  const response = Notifications.getLastNotificationResponse();
  if (!response) return null;
  Notifications.clearLastNotificationResponse();
  launchTap = markOf(response);
  if ((await getItem(LAUNCH_KEY).catch(() => null)) === launchTap) return null;
  await setItem(LAUNCH_KEY, launchTap).catch(() => {});
  return dataOf(response);
}

export function onNotificationTap(listener: (data: NotificationData) => void): () => void {
  const subscription = Notifications.addNotificationResponseReceivedListener((response) => {
    // Else the interface would take it for its launch, should it start anew.
    Notifications.clearLastNotificationResponse();
    if (markOf(response) !== launchTap) listener(dataOf(response));
  });
  return () => subscription.remove();
}

export async function setBadge(count: number): Promise<void> {
  await Notifications.setBadgeCountAsync(count);
  if (count === 0) await devicePolicy?.removeBadge?.();
}

/** Those that still stand on the lock screen, and the number on the app's icon. */
export async function clearNotifications(): Promise<void> {
  await Promise.all([Notifications.dismissAllNotificationsAsync(), setBadge(0)]);
}

/** iOS hands over the fields of a push as they came, beside those that the system reads. */
function dataOf({ notification }: Notifications.NotificationResponse): NotificationData {
  const { content, trigger } = notification.request;
  const pushed = trigger && "payload" in trigger ? trigger.payload : {};
  return { ...pushed, ...content.data };
}
