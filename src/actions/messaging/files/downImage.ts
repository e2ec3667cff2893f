import { getExtensionFromMime, getFileName } from "@/common/files";
import { safeFileName } from "@/common/safeFileName";
import { showOperateResult } from "@/navigation/helpers";
import { maySaveToAlbum, saveToAlbum } from "@/platform/album";
import { deleteFile, IMAGES_PATH, moveFile, pathIn } from "@/platform/files";

import { fetchFile } from "./fetchFile";

/** Saves a picture of the service to the album. Fails when it is not there afterwards. */
export async function downImage(url: string, fileName: string): Promise<{ success: true }> {
  if (!(await maySaveToAlbum())) {
    void showOperateResult(false, "您拒绝了保存权限请求");
    throw new Error("The album is closed to the app");
  }
  let file = pathIn(IMAGES_PATH, safeFileName(fileName, "image"));
  try {
    const { headers } = await fetchFile({ url, target: file });
    if (!getFileName(file).includes(".")) {
      const named = `${file}.${getExtensionFromMime(headers["content-type"]) ?? "png"}`;
      await moveFile(file, named);
      file = named;
    }
    await saveToAlbum(file);
    return { success: true };
  } finally {
    await deleteFile(file);
  }
}
