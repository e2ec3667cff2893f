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

/** Where the phone's pickers and its picture editor leave their copies. They never clear them. */
export const PICKER_CACHE_PATHS = ["ImagePicker", "DocumentPicker", "ImageManipulator"].map(
  (name) => new Directory(Paths.cache, name).uri,
);

/** Address of a file in a folder; the name may hold any character but "/". */
export function joinPath(folder: string, name: string): string {
  // Put together by the library, a name with brackets makes an address that Android refuses.
  return new File(`${folder}/${encodeURIComponent(name)}`).uri;
}

/** Null when there is nothing at the address. */
export async function statFile(uri: string): Promise<FileEntry | null> {
  const { exists, isDirectory } = Paths.info(uri);
  return exists ? describe(isDirectory ? new Directory(uri) : new File(uri)) : null;
}

/** The entries of a folder, without those of its own folders; none when it does not exist. */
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
