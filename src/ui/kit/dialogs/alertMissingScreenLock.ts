import { Platform } from "react-native";

import type { MessageId } from "@/i18n/formatter";
import { alert, type AlertButton } from "@/navigation/alert";
import { ManagedConfigModule } from "@/platform/managedConfig";

async function getMessageId(): Promise<MessageId> {
  if (Platform.OS !== "ios") return "mobile.managed.not_secured.android";
  return (await ManagedConfigModule.supportsFaceId())
    ? "mobile.managed.not_secured.ios"
    : "mobile.managed.not_secured.ios.touchId";
}

/**
 * Tells the user that a managed phone needs a screen lock. Resolves when the user chooses to exit the app. If the user
 * opens the phone's settings instead, the promise stays pending.
 */
export async function alertMissingScreenLock(getText: (id: MessageId) => string): Promise<void> {
  const message = getText(await getMessageId());
  await new Promise<void>((resolve) => {
    const exit: AlertButton = { text: getText("mobile.managed.exit"), style: "cancel", onPress: resolve };
    const settings: AlertButton = {
      text: getText("mobile.managed.settings"),
      onPress: () => void ManagedConfigModule.goToSecuritySettings(),
    };
    const buttons = Platform.OS === "android" ? [settings, exit] : [exit];
    alert(getText("mobile.managed.blocked_by"), message, buttons, { cancelable: false, onDismiss: resolve });
  });
}
