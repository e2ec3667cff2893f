import { Directory, File, Paths } from "expo-file-system";

/** Files and folders are named by their "file://" address throughout. */
export interface FileEntry {
  uri: string;
  name: string;
  size: number;
  isFolder: boolean;
}

/** Folders in the phone's cache for what was downloaded. */
export const DOCUMENTS_PATH = new Directory(Paths.cache, "Documents").uri;
export const IMAGES_PATH = new Directory(Paths.cache, "Images").uri;
export const VIDEOS_PATH = new Directory(Paths.cache, "Videos").uri;

/** Folders where the phone's pickers and image editor leave copies, which they never delete. */
export const PICKER_CACHE_PATHS = ["ImagePicker", "DocumentPicker", "ImageManipulator"].map(
  (name) => new Directory(Paths.cache, name).uri,
);

/** Address of a file in a folder; the name may hold any character but "/". */
export function joinPath(folder: string, name: string): string {
  // If the library joined the path, a name with brackets would give an address that Android refuses.
  return new File(`${folder}/${encodeURIComponent(name)}`).uri;
}

/** Returns the current address of a file in the cache: iPhones move the cache with each update of the app. */
export function findInCache(uri: string): string {
  return uri.replace(/^file:.*\/Library\/Caches\//, Paths.cache.uri.replace(/\/?$/, "/"));
}

/** Returns null when there is nothing at the address. */
export async function statFile(uri: string): Promise<FileEntry | null> {
  const { exists, isDirectory } = Paths.info(uri);
  return exists ? describe(isDirectory ? new Directory(uri) : new File(uri)) : null;
}

/** Returns the entries of a folder, but not those of its subfolders. Empty when the folder does not exist. */
export async function listFolder(uri: string): Promise<FileEntry[]> {
  const folder = new Directory(uri);
  return folder.exists ? folder.list().map(describe) : [];
}

export async function makeFolder(uri: string): Promise<void> {
  new Directory(uri).create({ intermediates: true, idempotent: true });
}

/** Copying and moving replace what is at the target. */
export async function copyFile(from: string, to: string): Promise<void> {
  await new File(from).copy(new File(to), { overwrite: true });
}

export async function moveFile(from: string, to: string): Promise<void> {
  await new File(from).move(new File(to), { overwrite: true });
}

/** Removes a file, or a folder with all it holds; nothing happens when it does not exist. */
export async function deleteFile(uri: string): Promise<void> {
  const { exists, isDirectory } = Paths.info(uri);
  if (exists) (isDirectory ? new Directory(uri) : new File(uri)).delete();
}

function describe(entry: File | Directory): FileEntry {
  return { uri: entry.uri, name: entry.name, size: entry.size ?? 0, isFolder: entry instanceof Directory };
}
