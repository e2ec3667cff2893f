import { getExtensionFromMime, getFileExtension } from "@/common/files";
import { safeFileName } from "@/common/safeFileName";
import { deleteFile, DOCUMENTS_PATH, IMAGES_PATH, listFolder, joinPath, VIDEOS_PATH } from "@/platform/files";
import type { FileInfo } from "@/records/messaging";

export { clearImageCache as deleteImageCache } from "@/platform/image";

/** The folders that keep downloaded files until the user clears them or signs out. */
const folders = [DOCUMENTS_PATH, IMAGES_PATH, VIDEOS_PATH];

export async function deleteFileCache() {
  await Promise.all(folders.map(deleteFile));
}

/** Returns the size in bytes, without files in subfolders. */
export async function getFileCacheSize() {
  const entries = (await Promise.all(folders.map(listFolder))).flat();
  return entries.reduce((total, { isFolder, size }) => (isFolder ? total : total + size), 0);
}

/** Returns the local path of a file in `folder`. The name contains the id, because file names are not unique. */
export function getLocalFilePathFromFile(
  folder: string,
  file: Pick<FileInfo, "id" | "name" | "extension" | "mime_type">,
) {
  const originalName = file.name ?? "";
  const dot = originalName.lastIndexOf(".");
  const name = dot < 0 ? originalName : originalName.slice(0, dot);
  const extension =
    dot < 0 ? file.extension || getExtensionFromMime(file.mime_type) : getFileExtension(originalName);
  // The name comes from a user: it must not lead to another folder, and a long one must leave room for the id.
  const baseName = [name.slice(0, 60), file.id].filter(Boolean).join("-");
  return joinPath(folder, safeFileName(extension ? `${baseName}.${extension}` : baseName, file.id));
}
