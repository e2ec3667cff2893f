import * as Picker from "expo-document-picker";

import { statFile } from "./files";

export interface PickedDocument {
  uri: string;
  name: string;
  type: string;
  size: number;
  /** False for what only looks like a file. */
  isReadable: boolean;
}

/** The file that the user has chosen; null when he leaves without choosing. */
export async function pickDocument(): Promise<PickedDocument | null> {
  const { assets } = await Picker.getDocumentAsync({ copyToCacheDirectory: true });
  if (!assets?.[0]) return null;
  const { uri, name, mimeType } = assets[0];
  // The copy in the app's own cache, not what another app says of it.
  const copy = await statFile(uri);
  const size = copy?.size ?? 0;
  return { uri, name, type: mimeType || "application/octet-stream", size, isReadable: !!copy };
}
