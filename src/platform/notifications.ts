import * as Notifications from "expo-notifications";
import { Platform } from "react-native";

import { getDeviceId } from "./deviceId";

/** What the service has packed into a notification. */
export type NotificationData = Record<string, unknown>;

/** Asks the user's leave to show notifications. */
export async function initNotifications(): Promise<void> {
  if (Platform.OS === "android") {
    // Android asks only once a channel exists.
    await Notifications.setNotificationChannelAsync("default", {
      name: "消息",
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

/** The notification whose tap started the app, or null. It is given once: the interface may start again. */
export function takeLaunchNotification(): NotificationData | null {
  const response = Notifications.getLastNotificationResponse();
  if (response) Notifications.clearLastNotificationResponse();
  return response && dataOf(response);
}

export function onNotificationTap(listener: (data: NotificationData) => void): () => void {
  const subscription = Notifications.addNotificationResponseReceivedListener((response) => {
    // Else the interface would take it for its launch, should it start anew.
    Notifications.clearLastNotificationResponse();
    listener(dataOf(response));
  });
  return () => subscription.remove();
}

export async function setBadge(count: number): Promise<void> {
  await Notifications.setBadgeCountAsync(count);
}

/** iOS hands over the fields of a push as they came, beside those that the system reads. */
function dataOf({ notification }: Notifications.NotificationResponse): NotificationData {
  const { content, trigger } = notification.request;
  const pushed = trigger && "payload" in trigger ? trigger.payload : {};
  return { ...pushed, ...content.data };
}
