import * as Sharing from "expo-sharing";

/** Offers a local file in the system's share sheet; settles when the sheet has closed. */
export async function shareFile(uri: string, title: string, mimeType?: string): Promise<void> {
  await Sharing.shareAsync(uri, { dialogTitle: title, mimeType });
}
