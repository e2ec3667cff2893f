import { getFileName } from "@/common/files";

import { readFile } from "./files.web";
import { saveAs } from "./share.web";

// Browsers have a download folder instead of an album, and show by themselves what is saved there.

export const HAS_DOWNLOADS = true;

export const saveToAlbum = async (uri: string): Promise<void> =>
  saveAs(await readFile(uri), decodeURIComponent(getFileName(uri)));

export async function saveToDownloads(uri: string, name: string): Promise<string | null> {
  saveAs(await readFile(uri), name);
  return null;
}

export const requestSavePermission = async (_kind: "image" | "file"): Promise<boolean> => true;
