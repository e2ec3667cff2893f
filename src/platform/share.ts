import * as Sharing from "expo-sharing";
import { Platform } from "react-native";

/** Offers a local file in the system's share sheet; settles when the sheet has closed. */
export async function shareFile(uri: string, title: string, mimeType?: string): Promise<void> {
  // iPhones go by the name, and would give "photo.jpg" a second ending for its type.
  await Sharing.shareAsync(uri, Platform.OS === "ios" ? {} : { dialogTitle: title, mimeType });
}
