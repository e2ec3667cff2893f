import { Platform } from "react-native";
import * as Permissions from "react-native-permissions";

export type PermissionKind = "camera" | "photos" | "storage";
export type PermissionStatus = "unavailable" | "denied" | "blocked" | "granted" | "limited";

/** After "denied", the app can ask again. "blocked" can be changed only in the system settings. */
export async function checkPermission(kind: PermissionKind): Promise<PermissionStatus> {
  const permission = nameOf(kind);
  return permission ? Permissions.check(permission) : "granted";
}

export async function requestPermission(kind: PermissionKind): Promise<PermissionStatus> {
  const permission = nameOf(kind);
  return permission ? Permissions.request(permission) : "granted";
}

/** Opens the app's page in the system settings. */
export async function openAppSettings(): Promise<void> {
  await Permissions.openSettings("application");
}

/** Null when no permission is needed: from Android 13 on, the pickers return what the user chose without one. */
function nameOf(kind: PermissionKind): Permissions.Permission | null {
  const { ANDROID, IOS } = Permissions.PERMISSIONS;
  if (Platform.OS === "ios") return { camera: IOS.CAMERA, photos: IOS.PHOTO_LIBRARY, storage: null }[kind];
  if (kind === "camera") return ANDROID.CAMERA;
  return Number(Platform.Version) < 33 ? ANDROID.READ_EXTERNAL_STORAGE : null;
}
