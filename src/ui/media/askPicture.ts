import { buildAvatarUploadData } from "@/actions/messaging/files/uploadData";
import { uploadFormalAvatar } from "@/actions/messaging/images";
import { alert } from "@/navigation/alert";
import { pickAvatar } from "@/platform/imagePicker";
import type { Image } from "@/records/organisation";
import type { Thunk } from "@/store/types";
import { askOption } from "@/ui/kit/dialogs/askOption";
import { withLoadingOverlay } from "@/ui/kit/dialogs/withLoadingOverlay";

import { explainAccess, hasCameraPermission, hasPhotoPermission } from "./mediaPermissions";

/**
 * Lets the user take or pick a square picture for an avatar or a logo, and uploads it. Resolves to undefined when the
 * user cancels, and when the upload fails, which an alert reports.
 */
export const askPicture =
  ({ ofPerson = false } = {}): Thunk<Promise<Image | undefined>> =>
  async (dispatch) => {
    const from = await askOption({ 拍摄: "camera", 从手机相册选择: "album" } as const);
    if (!from) return undefined;
    const [purpose, isGranted] =
      from === "camera"
        ? (["avatar_camera_apply", hasCameraPermission] as const)
        : (["avatar_image_apply", hasPhotoPermission] as const);
    if (ofPerson && !(await explainAccess(purpose))) return undefined;
    if (!(await isGranted())) return undefined;
    try {
      const picked = await pickAvatar(from);
      if (!picked) return undefined;
      const { data, error } = await withLoadingOverlay(
        dispatch(uploadFormalAvatar(buildAvatarUploadData(picked))),
      );
      if (data?.id) return data;
      if (error?.isOutdated) return undefined;
    } catch {
      // The chosen file is not a picture, or the camera could not be opened.
    }
    alert("图片上传失败");
    return undefined;
  };
