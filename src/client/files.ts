import mime from "mime";

import { rest } from "./requests";

const units = ["TB", "GB", "MB", "KB"];

/** The size in the largest unit that it exceeds, rounded down. */
export function getFormattedFileSize({ size }: { size: number }): string {
  const i = units.findIndex((_, index) => size > 1024 ** (4 - index));
  return i < 0 ? `${size} B` : `${Math.floor(size / 1024 ** (4 - i))} ${units[i]}`;
}

export function lookupMimeType(name: string): string {
  return mime.getType(name) ?? "application/octet-stream";
}

export const getFileUrl = (id: number) => rest.getFileRoute(id);
export const getFileThumbnailUrl = (id: number) => `${getFileUrl(id)}/thumbnail`;
export const getFilePreviewUrl = (id: number) => `${getFileUrl(id)}/preview`;
export const getFileDownloadUrl = (id: number) => `${getFileUrl(id)}?download=1`;
