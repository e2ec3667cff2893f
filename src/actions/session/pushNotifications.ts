import { Platform } from "react-native";

import { General } from "@/constants/general";
import { RuntimeState } from "@/navigation/runtimeState";
import { getPushDeviceId, setBadge } from "@/platform/notifications";

export const PushNotificationService = {
  /** Returns the token by which the service knows this phone. */
  async getDeviceToken(): Promise<string> {
    if (!RuntimeState.deviceToken) {
      const app = Platform.OS === "ios" ? General.PUSH_NOTIFY_APPLE_APP : General.PUSH_NOTIFY_ANDROID_APP;
      RuntimeState.deviceToken = `${app}:${await getPushDeviceId()}`;
    }
    return RuntimeState.deviceToken;
  },

  setApplicationIconBadgeNumber(count: number) {
    if (!Number.isNaN(count)) void setBadge(count);
  },
};
