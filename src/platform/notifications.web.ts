import { getDeviceId } from "./deviceId";
import type { NotificationData } from "./notifications";

export type { NotificationData };

// Browsers receive everything over the open socket, so there are no push notifications, taps or badges.

export async function initNotifications(): Promise<void> {}

export async function getPushToken(): Promise<string | null> {
  return null;
}

export function getPushDeviceId(): Promise<string> {
  return getDeviceId();
}

export async function takeLaunchNotification(): Promise<NotificationData | null> {
  return null;
}

export function onNotificationTap(_listener: (data: NotificationData) => void): () => void {
  return () => {};
}

export async function setBadge(_count: number): Promise<void> {}

export async function clearNotifications(): Promise<void> {}
