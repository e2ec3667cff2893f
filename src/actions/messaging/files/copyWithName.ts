import { getExtensionFromMime, getFileName } from "@/common/files";
import { safeFileName } from "@/common/safeFileName";
import { copyFile, DOCUMENTS_PATH, makeFolder, joinPath } from "@/platform/files";

/** Apart from the caches: no name that somebody gave a file can take the place of what they hold. */
const FOLDER = joinPath(DOCUMENTS_PATH, "Named");

/**
 * A copy under the file's own name, since that is what albums and other apps show. It stays until the next one of that
 * name, or until the caches are cleared: other apps may read it after the sheet has closed.
 */
export async function copyWithName(uri: string, fileName: string, mimeType?: string): Promise<string> {
  const name = safeFileName(fileName, "file");
  const extension = /\.[^.]+$/.exec(getFileName(uri))?.[0] ?? `.${getExtensionFromMime(mimeType) ?? "png"}`;
  const target = joinPath(FOLDER, name.includes(".") ? name : name + extension);
  await makeFolder(FOLDER);
  await copyFile(uri, target);
  return target;
}
