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

let prepared: Promise<AppStore> | undefined;
/** Where the first-run screen goes on when it is done. */
let continueLaunch = () => {};

/**
 * The app's interface was started, which can happen again in one process. `launchProps` is the notification whose
 * tap did it.
 */
export async function handleAppLaunched(launchProps: NotificationData | null) {
  const credentials = await getAppCredentials();
  const isFirst = !prepared;
  const store = await (prepared ??= prepareProcess());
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

/** The first run explains the app and asks for consent; all later ones go on to the start-up. */
async function launchApp(
  store: AppStore,
  credentials?: AppCredentials | null,
  launchProps?: NotificationData | null,
) {
  continueLaunch = () => void resetPagesAndInit(store, credentials, launchProps);
  try {
    const done = await KeyValueStorage.getStorageAsync("isFirst").catch(() => null);
    await (done ? resetPagesAndInit(store, credentials, launchProps) : resetToStartPage());
  } catch (error) {
    FileLogger.error("The launch failed: ", error);
  }
}
