import * as Sharing from "expo-sharing";
import { Platform } from "react-native";

/** Offers a local file in the system's share sheet; settles when the sheet has closed. */
export async function shareFile(uri: string, title: string, mimeType?: string): Promise<void> {
  // iPhones go by the name. With a type, "photo.jpg" would get a second extension.
  await Sharing.shareAsync(uri, Platform.OS === "ios" ? {} : { dialogTitle: title, mimeType });
}
