import { Platform } from "react-native";

import { General } from "@/constants/general";
import { RuntimeState } from "@/navigation/runtimeState";
import { getPushDeviceId, getPushToken, setBadge } from "@/platform/notifications";

const toDeviceToken = (id: string) =>
  `${Platform.OS === "ios" ? General.PUSH_NOTIFY_APPLE_APP : General.PUSH_NOTIFY_ANDROID_APP}:${id}`;

export const PushNotificationService = {
  /** Returns the token by which the service knows this phone. */
  async getDeviceToken(): Promise<string> {
    return (RuntimeState.deviceToken ||= toDeviceToken(await getPushDeviceId()));
  },

  /** Asks the phone again. Returns null if the phone cannot use its push service now. */
  async renewDeviceToken(): Promise<string | null> {
    const id = await getPushToken();
    return id && (RuntimeState.deviceToken = toDeviceToken(id));
  },

  setApplicationIconBadgeNumber(count: number) {
    if (!Number.isNaN(count)) void setBadge(count);
  },
};
