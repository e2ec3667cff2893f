import { Platform } from "react-native";
import * as Permissions from "react-native-permissions";

export type PermissionKind = "camera" | "photos" | "storage";
export type PermissionStatus = "unavailable" | "denied" | "blocked" | "granted" | "limited";

/** "denied" may still be asked for; "blocked" can be changed in the system settings only. */
export async function checkPermission(kind: PermissionKind): Promise<PermissionStatus> {
  const permission = nameOf(kind);
  return permission ? Permissions.check(permission) : "granted";
}

export async function requestPermission(kind: PermissionKind): Promise<PermissionStatus> {
  const permission = nameOf(kind);
  return permission ? Permissions.request(permission) : "granted";
}

/** The app's own page in the system settings. */
export async function openAppSettings(): Promise<void> {
  await Permissions.openSettings("application");
}

/** Null where nothing needs to be asked: from Android 13 on the pickers hand over what the user chose. */
function nameOf(kind: PermissionKind): Permissions.Permission | null {
  const { ANDROID, IOS } = Permissions.PERMISSIONS;
  if (Platform.OS === "ios") return { camera: IOS.CAMERA, photos: IOS.PHOTO_LIBRARY, storage: null }[kind];
  if (kind === "camera") return ANDROID.CAMERA;
  return Number(Platform.Version) < 33 ? ANDROID.READ_EXTERNAL_STORAGE : null;
}
