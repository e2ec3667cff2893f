import { getDeviceId } from "./deviceId";
import type { NotificationData } from "./notifications";

export type { NotificationData };

// The browser is served by the open socket alone: there are no pushes, taps and badges.

export async function initNotifications(): Promise<void> {}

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
