import { Platform } from "react-native";

import { getFileExtension, getFileName } from "@/common/files";
import { Files } from "@/constants/domain";
import type { PickedDocument } from "@/platform/documentPicker";
import type { PickedImage } from "@/platform/imagePicker";
import type { LocalFile } from "@/platform/upload";
import type { FileUploadData } from "@/store/posts/types";

/** Turns the results of the phone's pickers into records of files to send. */

/** Returns a unique key in the format that the service accepts from clients. */
export const generateId = () =>
  `uid${"xxxxxxxx-xxxx-4xxx-yxxx-xxxxxxxxxxxx".replace(/[xy]/g, (placeholder) => {
    const digit = Math.floor(Math.random() * 16);
    return (placeholder === "x" ? digit : 8 + (digit % 4)).toString(16);
  })}`;

const newLocalFile = () => ({
  id: Math.floor(Math.random() * Number.MIN_SAFE_INTEGER),
  upload_progress: 0,
  status: Files.FileStatus.ToSend,
});

/** Returns the name and type to send. Phones convert HEIC pictures to JPEG; browsers send them as they are. */
function convertHeicInfo(name: string, type: string) {
  const extension = getFileExtension(name);
  return Platform.OS !== "web" && /heic/i.test(extension)
    ? { name: name.replace(/heic[^.]*$/i, "jpg"), type: "image/jpeg", extension: "JPG" }
    : { name, type, extension };
}

export const buildFileUploadData = ({
  uri,
  name,
  type,
  size,
}: Omit<PickedDocument, "isReadable">): FileUploadData => ({
  ...newLocalFile(),
  ...convertHeicInfo(name || uri, type),
  uri,
  local_path: uri,
  size,
});

/** Builds the record of a picture or video, which is shown while it is being sent. */
export function buildFileForPreview({
  path,
  filename,
  mime,
  size,
  width,
  height,
}: PickedImage): FileUploadData {
  // In browsers, `path` can be a blob URL, which contains no file name.
  const name = getFileName(path).includes(".") ? getFileName(path) : filename;
  return {
    ...newLocalFile(),
    name,
    extension: getFileExtension(name),
    mime_type: mime,
    graphical: true,
    local_path: path,
    size,
    width,
    height,
  };
}

export const buildFilesForPreview = (images: PickedImage[]) => images.map(buildFileForPreview);

/** Returns the file of a pending post as the upload needs it. */
export function buildFileUploadDataFromPendingPostFile(file: FileUploadData): LocalFile {
  const { name, type } = convertHeicInfo(file.name, file.type || file.mime_type || "");
  return { uri: file.local_path!, name, type };
}

export interface AvatarUploadData {
  filename: string;
  mimeType: string;
  extension: string;
  path: string;
}

export function buildAvatarUploadData({ path, filename, mime }: PickedImage): AvatarUploadData {
  const { name, type, extension } = convertHeicInfo(filename, mime);
  return { filename: name, mimeType: type, extension, path };
}
