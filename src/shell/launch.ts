import { getAppCredentials } from "@/client/storedSession";
import type { AppCredentials } from "@/client/storedSession";
import { AppEventBus } from "@/common/appEventBus";
import { resetToStartPage } from "@/navigation/helpers";
import { KeyValueStorage } from "@/platform/deviceStorage";
import { FileLogger } from "@/platform/fileLog";
import type { NotificationData } from "@/platform/notifications";
import { openStore } from "@/store/openStore";
import type { AppStore } from "@/store/types";
import { loadIconFonts } from "@/ui/kit/icons/loadIconFonts";

import { AppLifecycleHandler } from "./lifecycle";
import { ManagedConfigHandler } from "./managedConfiguration";
import { listenForNativeMetrics } from "./nativeMetrics";
import { registerScreens } from "./screenRegistry";
import { resetPagesAndInit } from "./startup";

let storePromise: Promise<AppStore> | undefined;
/** Continues the launch after the first-run screen. */
let continueLaunch = () => {};

/**
 * Called when the app's interface has started, which can happen again in the same process. `launchProps` is the
 * notification whose tap has started it.
 */
export async function handleAppLaunched(launchProps: NotificationData | null) {
  const credentials = await getAppCredentials();
  const isFirst = !storePromise;
  const store = await (storePromise ??= prepareProcess());
  await launchApp(store, credentials, launchProps);
  if (isFirst && ManagedConfigHandler.enabled && ManagedConfigHandler.inAppPinCode) {
    await ManagedConfigHandler.handleAuthentication();
  }
}

async function prepareProcess() {
  listenForNativeMetrics();
  const fonts = loadIconFonts();
  const store = openStore(true);
  AppLifecycleHandler.configure({ store, launchApp: (credentials) => launchApp(store, credentials) });
  registerScreens(store);
  AppEventBus.on("QELInit", () => continueLaunch());
  await Promise.all([fonts, ManagedConfigHandler.handleManagedConfig()]);
  return store;
}

/** Explains the app and asks for consent on the first run; otherwise continues with the startup. */
async function launchApp(
  store: AppStore,
  credentials?: AppCredentials | null,
  launchProps?: NotificationData | null,
) {
  continueLaunch = () => void resetPagesAndInit(store, credentials, launchProps);
  try {
    const hasRunBefore = await KeyValueStorage.getStorageAsync("isFirst").catch(() => null);
    await (hasRunBefore ? resetPagesAndInit(store, credentials, launchProps) : resetToStartPage());
  } catch (error) {
    FileLogger.error("The launch failed: ", error);
  }
}
