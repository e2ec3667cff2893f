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
/** Whether "1,5" is how numbers are written in the region that the phone is set to. */
export const HAS_DECIMAL_COMMA = locale?.decimalSeparator === ",";

export const IS_TABLET = Device.deviceType === Device.DeviceType.TABLET;

/** iPhones with a notch or a dynamic island: only they keep room at the lower edge, however they are held. */
export const IS_IPHONE_WITH_INSETS =
  Platform.OS === "ios" && !IS_TABLET && (initialWindowMetrics?.insets.bottom ?? 0) > 0;

/** The text with which the phone's own web view names itself. */
export async function getUserAgent(): Promise<string> {
  // Some makers write Chinese into the name of the model, and Android sends no request with such a header.
  return ((await Constants.getWebViewUserAgentAsync()) ?? "").replace(/[^\x20-\x7e]/g, "");
}
