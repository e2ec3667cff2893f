import type { FileEntry } from "./files";

export type { FileEntry };

// A page has no folders. Its files are picked or downloaded, live in memory under a "blob:" address until they
// are deleted or the page is left, and cannot be stored beside each other.

export const DOCUMENTS_PATH = "memory:/Documents";
export const IMAGES_PATH = "memory:/Images";
export const VIDEOS_PATH = "memory:/Videos";

export function pathIn(folder: string, name: string): string {
  return `${folder}/${encodeURIComponent(name)}`;
}

export async function statFile(uri: string): Promise<FileEntry | null> {
  if (!/^(blob|data):/.test(uri)) return null;
  try {
    const { size } = await (await fetch(uri)).blob();
    return { uri, name: uri.split("/").at(-1) ?? "", size, isFolder: false };
  } catch {
    return null;
  }
}

export async function listFolder(_uri: string): Promise<FileEntry[]> {
  return [];
}

export async function makeFolder(_uri: string): Promise<void> {}

export async function copyFile(_from: string, _to: string): Promise<void> {
  throw new Error("A browser has no folders");
}

export async function moveFile(_from: string, _to: string): Promise<void> {
  throw new Error("A browser has no folders");
}

export async function deleteFile(uri: string): Promise<void> {
  if (uri.startsWith("blob:")) URL.revokeObjectURL(uri);
}

export async function readText(uri: string): Promise<string> {
  return (await fetch(uri)).text();
}
