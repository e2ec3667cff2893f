import { getAllowedServerMaxFileSize, getFileName } from "@/common/files";
import { alert } from "@/navigation/alert";
import { pickPhotos, takePhoto, type PickedImage } from "@/platform/imagePicker";
import { getConfig } from "@/store/general/selectors";
import type { Thunk } from "@/store/types";

import { explainAccess, hasCameraPermission, hasPhotoPermission } from "./mediaPermissions";

const MAX_PICTURES = 9;

interface Chosen {
  name: string;
  size: number;
  /** False for items that the device cannot read, such as a folder. */
  isReadable?: boolean;
}

/** Returns the files that can be sent, and names the others to the user. */
export const keepSendable =
  <T extends Chosen>(files: T[], kind: "图片" | "文件"): Thunk<T[]> =>
  (_, getState) => {
    const limit = getAllowedServerMaxFileSize(getConfig(getState()));
    const problems: [title: string, has: (file: T) => boolean][] = [
      [`${kind}无法读取, 未发送`, ({ isReadable = true }) => !isReadable],
      [`${kind}为空, 未发送`, ({ size }) => size === 0],
      [`${kind}超出大小限制, 未发送`, ({ size }) => size >= limit],
    ];
    const rejectedNames = new Map<string, string[]>();
    const sendable = files.filter((file) => {
      const [title] = problems.find(([, has]) => has(file)) ?? [];
      if (title) rejectedNames.set(title, [...(rejectedNames.get(title) ?? []), file.name]);
      return !title;
    });
    for (const [title, names] of rejectedNames) alert(title, names.join("\n"));
    return sendable;
  };

/**
 * Lets the user pick pictures and videos from the album. Resolves to those that can be sent, or to none when the user
 * cancels.
 */
export const pickPictures = (): Thunk<Promise<PickedImage[]>> => async (dispatch) => {
  if (!(await explainAccess("file_image_apply")) || !(await hasPhotoPermission())) return [];
  const { images, surplus } = await pickPhotos(MAX_PICTURES).catch(() => {
    // On an iPhone, a single picture that has yet to be downloaded from the cloud can make the whole selection fail.
    alert("图片无法读取, 未发送");
    return { images: [], surplus: [] };
  });
  if (surplus.length) alert(`图片超过${MAX_PICTURES}张, 未发送`, surplus.join("\n"));
  const named = images.map((image) => ({ ...image, name: image.filename || getFileName(image.path) }));
  return dispatch(keepSendable(named, "图片"));
};

export async function takePicture(): Promise<PickedImage | null> {
  if (!(await explainAccess("file_camera_apply")) || !(await hasCameraPermission())) return null;
  return takePhoto().catch(() => null);
}
