import * as IntentLauncher from "expo-intent-launcher";
import * as LocalAuthentication from "expo-local-authentication";
import { Platform } from "react-native";

import { getAppState } from "./appState";
import { devicePolicy } from "./devicePolicy";
import { exitApp } from "./exitApp";

/** The settings that the administrator of a managed phone has made, by key. Empty on other phones. */
export type ManagedConfig = Record<string, string | undefined>;

let currentPrompt: Promise<void> | null = null;

/** In ms. Long enough for a camera or system dialog to open that the app has just requested. */
const SETTLE_MS = 300;

/**
 * Waits until the app is in front, because anything that covers the authentication prompt cancels it like a refusal.
 * Android never responds to an app that asks while the user leaves it: anyone who returns would be let in.
 */
async function waitUntilInFront() {
  do await new Promise((resolve) => setTimeout(resolve, SETTLE_MS));
  while (getAppState() !== "active");
}

async function promptForAuthentication(reason: string) {
  await waitUntilInFront();
  const result = await LocalAuthentication.authenticateAsync({ promptMessage: reason });
  if (!result.success) throw new Error(`Authentication failed: ${result.error}`);
}

/** The settings of a managed phone, and what they can require: the screen lock, a hidden screen, closing the app. */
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
   * Asks for biometrics or the phone's passcode. Fails when the user cancels or does not pass. Concurrent calls share
   * one prompt, because content shared by other apps opens next to the app, and both ask.
   */
  authenticate(reason: string): Promise<void> {
    currentPrompt ??= promptForAuthentication(reason).finally(() => (currentPrompt = null));
    return currentPrompt;
  },

  async supportsFaceId(): Promise<boolean> {
    const types = await LocalAuthentication.supportedAuthenticationTypesAsync();
    return types.includes(LocalAuthentication.AuthenticationType.FACIAL_RECOGNITION);
  },

  /** Android cannot blur an app in the task switcher, so the screen is left out there, and in screenshots too. */
  async blurAppScreen(on: boolean): Promise<void> {
    if (Platform.OS === "android") return devicePolicy?.hideScreen?.(on);
    // Android builds leave this library out: with it, the phone tells users that the app detects their screenshots.
    const ScreenCapture = await import("expo-screen-capture");
    await (on
      ? ScreenCapture.enableAppSwitcherProtectionAsync(1)
      : ScreenCapture.disableAppSwitcherProtectionAsync());
  },

  /** Android only. */
  async goToSecuritySettings(): Promise<void> {
    await IntentLauncher.startActivityAsync(IntentLauncher.ActivityAction.SECURITY_SETTINGS);
  },

  quitApp: exitApp,
};
