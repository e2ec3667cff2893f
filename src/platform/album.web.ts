import { getFileName } from "@/common/files";

import { readFile } from "./files.web";
import { saveAs } from "./share.web";

/** Browsers have no album, but a folder for what was saved. */
export const saveToAlbum = async (uri: string): Promise<void> =>
  saveAs(await readFile(uri), decodeURIComponent(getFileName(uri)));

export const maySaveToAlbum = async (): Promise<boolean> => true;
