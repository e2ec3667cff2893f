import { getExtensionFromMime, getFileName } from "@/common/files";
import { safeFileName } from "@/common/safeFileName";
import { copyFile, DOCUMENTS_PATH, makeFolder, joinPath } from "@/platform/files";

/** A folder apart from the caches, so that a file name chosen by a user cannot overwrite a cached file. */
const FOLDER = joinPath(DOCUMENTS_PATH, "Named");

/**
 * Copies the file under its own name, because albums and other apps show this name. The copy stays until the next one
 * with the same name, or until the caches are cleared: other apps may read it after the share sheet has closed.
 */
export async function copyWithName(uri: string, fileName: string, mimeType?: string): Promise<string> {
  const name = safeFileName(fileName, "file");
  const extension = /\.[^.]+$/.exec(getFileName(uri))?.[0] ?? `.${getExtensionFromMime(mimeType) ?? "png"}`;
  const target = joinPath(FOLDER, name.includes(".") ? name : name + extension);
  await makeFolder(FOLDER);
  await copyFile(uri, target);
  return target;
}
