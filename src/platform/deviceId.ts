import * as Application from "expo-application";
import { Platform } from "react-native";

/** Returns the id of this installation, which stays the same after a restart. */
export async function getDeviceId(): Promise<string> {
  return Platform.OS === "android"
    ? Application.getAndroidId()
    : ((await Application.getIosIdForVendorAsync()) ?? "");
}
