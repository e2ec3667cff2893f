import * as Application from "expo-application";
import Constants from "expo-constants";
import * as Device from "expo-device";
import { getLocales } from "expo-localization";
import { Platform } from "react-native";
import { initialWindowMetrics } from "react-native-safe-area-context";

export const appName = Application.applicationName ?? Constants.expoConfig?.name ?? "";
export const appVersion = Application.nativeApplicationVersion ?? Constants.expoConfig?.version ?? "";
export const appBuild = Application.nativeBuildVersion ?? "";
const [locale] = getLocales();
export const deviceLanguage = locale?.languageCode ?? "";
/** Whether the region of the phone writes numbers as "1,5". */
export const HAS_DECIMAL_COMMA = locale?.decimalSeparator === ",";

export const IS_TABLET = Device.deviceType === Device.DeviceType.TABLET;

/** iPhones with a notch or a dynamic island. Only these have an inset at the lower edge in every orientation. */
export const IS_IPHONE_WITH_INSETS =
  Platform.OS === "ios" && !IS_TABLET && (initialWindowMetrics?.insets.bottom ?? 0) > 0;

/** Returns the user agent of the phone's web view. */
export async function getUserAgent(): Promise<string> {
  // Some manufacturers put Chinese into the model name, and Android sends no request with such a header.
  return ((await Constants.getWebViewUserAgentAsync()) ?? "").replace(/[^\x20-\x7e]/g, "");
}
