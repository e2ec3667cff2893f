import { getExtensionFromMime, getFileExtension } from "@/common/files";
import { safeFileName } from "@/common/safeFileName";
import { deleteFile, DOCUMENTS_PATH, IMAGES_PATH, listFolder, joinPath, VIDEOS_PATH } from "@/platform/files";
import type { FileInfo } from "@/records/messaging";

export { clearImageCache as deleteImageCache } from "@/platform/image";

/** Where downloaded files stay until the user clears them or signs out. */
const folders = [DOCUMENTS_PATH, IMAGES_PATH, VIDEOS_PATH];

export async function deleteFileCache() {
  await Promise.all(folders.map(deleteFile));
}

/** In bytes, without what lies in folders of their own. */
export async function getFileCacheSize() {
  const entries = (await Promise.all(folders.map(listFolder))).flat();
  return entries.reduce((total, { isFolder, size }) => (isFolder ? total : total + size), 0);
}

/** The place of a file of the service in the folder: its name with its id, since other files may have the name too. */
export function getLocalFilePathFromFile(
  folder: string,
  file: Pick<FileInfo, "id" | "name" | "extension" | "mime_type">,
) {
  const given = file.name ?? "";
  const dot = given.lastIndexOf(".");
  const name = dot < 0 ? given : given.slice(0, dot);
  const extension =
    dot < 0 ? file.extension || getExtensionFromMime(file.mime_type) : getFileExtension(given);
  // Whoever named the file must not choose the folder, and a long name must leave room for the id.
  const whole = [name.slice(0, 60), file.id].filter(Boolean).join("-");
  return joinPath(folder, safeFileName(extension ? `${whole}.${extension}` : whole, file.id));
}
