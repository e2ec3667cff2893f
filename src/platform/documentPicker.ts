import * as Picker from "expo-document-picker";

export interface PickedDocument {
  uri: string;
  name: string;
  type: string;
  size: number;
}

/** The files that the user has chosen; none when he leaves without choosing. */
export async function pickDocuments(): Promise<PickedDocument[]> {
  const { assets } = await Picker.getDocumentAsync({ multiple: true, copyToCacheDirectory: true });
  return (assets ?? []).map(({ uri, name, mimeType, size }) => ({
    uri,
    name,
    type: mimeType || "application/octet-stream",
    size: size ?? 0,
  }));
}
