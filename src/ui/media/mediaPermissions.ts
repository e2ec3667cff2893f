import { Platform } from "react-native";

import { getFormatter } from "@/i18n/translations";
import { alert } from "@/navigation/alert";
import { askFor } from "@/navigation/askFor";
import { transparentModalOptions } from "@/navigation/helpers";
import { appName } from "@/platform/deviceInfo";
import {
  checkPermission,
  openAppSettings,
  requestPermission,
  type PermissionKind,
} from "@/platform/permissions";
import { getItem, setItem } from "@/platform/storage";
import { StoreHolder } from "@/store/storeHolder";
import { getCurrentLocale } from "@/store/users/selectors";

const camera = { topTitle: "相机使用说明", apply: "是否允许“Wendro”访问您设备上的相机?" };
const album = { topTitle: "相册使用说明", apply: "是否允许“Wendro”访问您设备上的相册?" };

/** The explanations, by the storage key that remembers the user's consent. */
const purposes = {
  file_camera_apply: { ...camera, topDescription: "上传图片需要访问相机, 获取图片用以上传发送" },
  file_image_apply: { ...album, topDescription: "上传图片需要访问相册, 获取图片用以上传发送" },
  avatar_camera_apply: { ...camera, topDescription: "用户更换头像需要访问相机, 获取头像用以上传更新" },
  avatar_image_apply: { ...album, topDescription: "用户更换头像需要访问相册, 获取图片用以上传更新" },
};

const APPLIED = "applied";

/**
 * Explains why the app needs access, until the user has agreed once for each purpose. Android app stores require this
 * before the system asks.
 */
export async function explainAccess(purpose: keyof typeof purposes): Promise<boolean> {
  if (Platform.OS !== "android" || (await getItem(purpose)) === APPLIED) return true;
  const agrees = await askFor("Apply", purposes[purpose], undefined, transparentModalOptions);
  if (agrees) void setItem(purpose, APPLIED).catch(() => {});
  return !!agrees;
}

/** Requests the permission if needed. When the system does not ask again, offers to open its settings. */
async function isGranted(kind: PermissionKind): Promise<boolean> {
  let status = await checkPermission(kind);
  if (status === "denied" || status === "unavailable") {
    status = await requestPermission(kind);
    // On iOS, "blocked" is what the user has just answered. Android reports only now that it does not ask again.
    if (status === "blocked" && Platform.OS === "ios") return false;
  }
  if (status === "blocked") alertBlockedPermission(kind);
  return status === "granted" || status === "limited";
}

function alertBlockedPermission(kind: PermissionKind) {
  const { formatMessage } = getFormatter(getCurrentLocale(StoreHolder.store!.getState()));
  const isStorage = kind === "storage";
  const system = Platform.OS === "ios" ? "ios" : "android";
  const id = isStorage
    ? "mobile.storage_permission_denied"
    : (`mobile.${system}.photos_permission_denied` as const);
  const settings = {
    text: formatMessage({ id: "mobile.permission_denied_retry" }),
    onPress: () => void openAppSettings(),
  };
  const dismiss = { text: formatMessage({ id: "mobile.permission_denied_dismiss" }) };
  alert(
    formatMessage({ id: `${id}_title` }, { applicationName: appName }),
    formatMessage({ id: `${id}_description` }),
    isStorage ? [dismiss, settings] : [settings, dismiss],
  );
}

export async function hasCameraPermission(): Promise<boolean> {
  // Until Android 9, the library opens the camera only if the app may also store files.
  const needsStorage = Platform.OS === "android" && Number(Platform.Version) < 29;
  return (await isGranted("camera")) && (!needsStorage || (await isGranted("storage")));
}
export const hasPhotoPermission = () => isGranted("photos");
export const hasStoragePermission = () => isGranted("storage");
