import * as Picker from "expo-document-picker";

import { statFile } from "./files";

export interface PickedDocument {
  uri: string;
  name: string;
  type: string;
  size: number;
  /** False when the content cannot be read, as for a folder. */
  isReadable: boolean;
}

/** Lets the user choose a file. Returns null when the user cancels. */
export async function pickDocument(): Promise<PickedDocument | null> {
  const { assets } = await Picker.getDocumentAsync({ copyToCacheDirectory: true });
  if (!assets?.[0]) return null;
  const { uri, name, mimeType } = assets[0];
  // The size of the copy in the app's cache, because other apps may report a wrong one.
  const copy = await statFile(uri);
  const size = copy?.size ?? 0;
  return { uri, name, type: mimeType || "application/octet-stream", size, isReadable: !!copy };
}
