import { isSvg, isVideo } from "@/common/files";
import { safeFileName } from "@/common/safeFileName";
import { showOperateResult } from "@/navigation/helpers";
import { deleteFile, DOCUMENTS_PATH, joinPath } from "@/platform/files";
import { getCachedImagePath } from "@/platform/image";
import { HAS_DOWNLOADS, requestSavePermission, saveToAlbum, saveToDownloads } from "@/platform/savedFiles";
import { shareFile } from "@/platform/share";
import type { FileInfo } from "@/records/messaging";

import { copyWithName } from "./copyWithName";
import { fetchFile } from "./fetchFile";
import { cacheFile, type OnProgress } from "./mediaFileCache";

/** Functions that save files of the service to the device. Each of them throws when the file was not saved. */

interface SaveResult {
  success: true;
  /** The place where the user finds the file, unless the system itself shows it. */
  downloadPath?: string | null;
}

/** Thrown when the user denies access to the device's storage. The user has already been told. */
export class SavePermissionDenied extends Error {}

export async function ensureSavePermission(kind: Parameters<typeof requestSavePermission>[0]): Promise<void> {
  if (await requestSavePermission(kind)) return;
  void showOperateResult(false, "您拒绝了保存权限请求");
  throw new SavePermissionDenied("Permissions declined");
}

async function cacheOrFail(url: string, onProgress?: OnProgress): Promise<string> {
  const file = await cacheFile(url, undefined, onProgress);
  if (!file) throw new Error("The file could not be fetched");
  return file;
}

async function copyToAlbum(file: string, fileName: string): Promise<SaveResult> {
  const copy = await copyWithName(file, fileName);
  try {
    await saveToAlbum(copy);
    return { success: true };
  } finally {
    await deleteFile(copy);
  }
}

let fetchCount = 0;

async function fetchWithName(url: string, fileName: string) {
  const target = joinPath(DOCUMENTS_PATH, `fetched-${++fetchCount}`);
  try {
    const { headers } = await fetchFile({ url, target, isPage: /\.html?$/i.test(fileName) });
    const type = headers["content-type"];
    return { file: await copyWithName(target, fileName, type), type };
  } finally {
    await deleteFile(target);
  }
}

/** Saves a picture to the album. */
export async function downImage(url: string, fileName: string): Promise<SaveResult> {
  await ensureSavePermission("image");
  const { file } = await fetchWithName(url, fileName);
  try {
    return await downLocalImage(file);
  } finally {
    await deleteFile(file);
  }
}

/** Saves a file to the public downloads, or offers it in the share sheet. */
export async function downloadFile(url: string, fileName: string, shareable = false): Promise<SaveResult> {
  await ensureSavePermission("file");
  const { file, type } = await fetchWithName(url, fileName);
  if (shareable) await shareFile(file, fileName, type);
  else if (HAS_DOWNLOADS)
    return { success: true, downloadPath: await saveToDownloads(file, safeFileName(fileName, "file"), type) };
  return { success: true };
}

interface MediaSource {
  uri: string;
  fileName: string;
}

/** Saves a picture to the album. The picture is already on the screen, so it is usually cached. */
async function downloadFastImage(
  { uri, fileName }: MediaSource,
  onProgress?: OnProgress,
): Promise<SaveResult> {
  await ensureSavePermission("image");
  return copyToAlbum((await getCachedImagePath(uri)) ?? (await cacheOrFail(uri, onProgress)), fileName);
}

async function downloadVideo({ uri, fileName }: MediaSource, onProgress?: OnProgress): Promise<SaveResult> {
  await ensureSavePermission("image");
  return copyToAlbum(await cacheOrFail(uri, onProgress), fileName);
}

/** Albums don't accept SVG files, so the share sheet offers the apps that do. */
async function downloadSvg({ uri, fileName }: MediaSource): Promise<SaveResult> {
  await ensureSavePermission("file");
  await shareFile(await copyWithName(await cacheOrFail(uri), fileName), fileName, "image/svg+xml");
  return { success: true };
}

/** Saves the picture, SVG drawing or video at `uri`. */
export function saveMedia(file: FileInfo, uri: string, onProgress?: OnProgress): Promise<SaveResult> {
  const source = { uri, fileName: file.name };
  if (isSvg(file)) return downloadSvg(source);
  return isVideo(file) ? downloadVideo(source, onProgress) : downloadFastImage(source, onProgress);
}

export async function downLocalImage(path: string): Promise<SaveResult> {
  await ensureSavePermission("image");
  await saveToAlbum(path);
  return { success: true };
}
