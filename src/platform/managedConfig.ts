import * as IntentLauncher from "expo-intent-launcher";
import * as LocalAuthentication from "expo-local-authentication";
import * as ScreenCapture from "expo-screen-capture";
import { Platform } from "react-native";

import { getAppState } from "./appState";
import { devicePolicy } from "./devicePolicy";
import { exitApp } from "./exitApp";

/** Texts that the administrator of a managed phone has set, by key; empty on a phone that nobody manages. */
export type ManagedConfig = Record<string, string | undefined>;

let openPrompt: Promise<void> | null = null;

/** Long enough for a camera or a question of the system to open that the app has just asked for. */
const SETTLING = 300;

/**
 * Whatever covers the question for the lock ends it, as a refusal would. And Android never answers an app that asks while
 * it is being left: whoever came back to it would be in.
 */
async function waitUntilInFront() {
  do await new Promise((resolve) => setTimeout(resolve, SETTLING));
  while (getAppState() !== "active");
}

async function askForLock(reason: string) {
  await waitUntilInFront();
  const result = await LocalAuthentication.authenticateAsync({ promptMessage: reason });
  if (!result.success) throw new Error(`Authentication failed: ${result.error}`);
}

/** Settings of a managed phone, and what they may ask for: screen lock, hidden screen, end of the app. */
export const ManagedConfigModule = {
  async getConfig(): Promise<ManagedConfig> {
    return (await devicePolicy?.getManagedConfig()) ?? {};
  },

  onChange(listener: () => void): () => void {
    const subscription = devicePolicy?.addListener("onManagedConfigChange", listener);
    return () => subscription?.remove();
  },

  async isDeviceSecure(): Promise<boolean> {
    return (await LocalAuthentication.getEnrolledLevelAsync()) > LocalAuthentication.SecurityLevel.NONE;
  },

  /**
   * Biometrics, else the phone's passcode; fails when the user cancels or does not pass. Whoever asks meanwhile waits
   * for the same prompt: what other apps share comes in beside the app, which asks too.
   */
  authenticate(reason: string): Promise<void> {
    openPrompt ??= askForLock(reason).finally(() => (openPrompt = null));
    return openPrompt;
  },

  async supportsFaceId(): Promise<boolean> {
    const types = await LocalAuthentication.supportedAuthenticationTypesAsync();
    return types.includes(LocalAuthentication.AuthenticationType.FACIAL_RECOGNITION);
  },

  /** Android has no blur for the task switcher: there the screen is left out of it, and of screenshots. */
  async blurAppScreen(on: boolean): Promise<void> {
    if (Platform.OS === "ios") {
      await (on
        ? ScreenCapture.enableAppSwitcherProtectionAsync(1)
        : ScreenCapture.disableAppSwitcherProtectionAsync());
    } else {
      await (on ? ScreenCapture.preventScreenCaptureAsync() : ScreenCapture.allowScreenCaptureAsync());
    }
  },

  /** Android only. */
  async goToSecuritySettings(): Promise<void> {
    await IntentLauncher.startActivityAsync(IntentLauncher.ActivityAction.SECURITY_SETTINGS);
  },

  quitApp: exitApp,
};
