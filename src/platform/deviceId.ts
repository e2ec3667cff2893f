import * as Application from "expo-application";
import { Platform } from "react-native";

/** Names this installation on this phone; the same after a restart. */
export async function getDeviceId(): Promise<string> {
  return Platform.OS === "android"
    ? Application.getAndroidId()
    : ((await Application.getIosIdForVendorAsync()) ?? "");
}
