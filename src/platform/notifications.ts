import * as Notifications from "expo-notifications";
import { Platform } from "react-native";

import { getDeviceId } from "./deviceId";
import { devicePolicy } from "./devicePolicy";
import { getItem, setItem } from "./storage";

/** The data that the service adds to a notification. */
export type NotificationData = Record<string, unknown>;

// While the app is in front, it shows its own notifications.
Notifications.setNotificationHandler(null);

/** Asks for permission to show notifications. */
export async function initNotifications(): Promise<void> {
  if (Platform.OS === "android") {
    // Android does not ask before a channel exists.
    await Notifications.setNotificationChannelAsync("default", {
      name: "消息",
      // eslint-disable-next-line import/namespace -- The rule cannot read how the library exports it.
      importance: Notifications.AndroidImportance.HIGH,
    });
  }
  await Notifications.requestPermissionsAsync();
}

/** Returns the phone's current id at the push service, or null if the phone cannot use that service now. */
export async function getPushToken(): Promise<string | null> {
  try {
    return String((await Notifications.getDevicePushTokenAsync()).data);
  } catch {
    return null;
  }
}

/**
 * Returns the phone's id at the push service. Phones without that service get the id of the installation, because
 * sign-in needs an id even if no push will arrive.
 */
export async function getPushDeviceId(): Promise<string> {
  return (await getPushToken()) ?? getDeviceId();
}

const LAUNCH_KEY = "@launchNotification";
/** The tap that started the app. Android reports it each time it restores the app, even days later. */
let launchTapId: string | undefined;

const getTapId = ({ notification }: Notifications.NotificationResponse) =>
  `${notification.request.identifier} ${notification.date}`;

/** Returns the notification whose tap started the app, or null. Returns it only once, because the UI can restart. */
export async function takeLaunchNotification(): Promise<NotificationData | null> {
  const response = Notifications.getLastNotificationResponse();
  if (!response) return null;
  Notifications.clearLastNotificationResponse();
  launchTapId = getTapId(response);
  if ((await getItem(LAUNCH_KEY).catch(() => null)) === launchTapId) return null;
  await setItem(LAUNCH_KEY, launchTapId).catch(() => {});
  return dataOf(response);
}

export function onNotificationTap(listener: (data: NotificationData) => void): () => void {
  const subscription = Notifications.addNotificationResponseReceivedListener((response) => {
    // Otherwise, a restarted UI would take this tap for the one that started the app.
    Notifications.clearLastNotificationResponse();
    if (getTapId(response) !== launchTapId) listener(dataOf(response));
  });
  return () => subscription.remove();
}

export async function setBadge(count: number): Promise<void> {
  // Both are called at once, so that a number set in the meantime is not removed.
  await Promise.all([Notifications.setBadgeCountAsync(count), count === 0 && devicePolicy?.removeBadge?.()]);
}

/** Removes the notifications that are still on the lock screen, and the number on the app's icon. */
export async function clearNotifications(): Promise<void> {
  await Promise.all([Notifications.dismissAllNotificationsAsync(), setBadge(0)]);
}

/** Returns the data of a notification. On iOS, it is in the payload of the push, next to the fields for the system. */
function dataOf({ notification }: Notifications.NotificationResponse): NotificationData {
  const { content, trigger } = notification.request;
  const payload = trigger && "payload" in trigger ? trigger.payload : {};
  return { ...payload, ...content.data };
}
