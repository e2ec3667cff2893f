import { saveToLibraryAsync } from "expo-media-library/legacy";
import { PermissionsAndroid, Platform } from "react-native";

/** Puts a copy of a local picture into the phone's album. Its name needs an extension. */
export const saveToAlbum = (uri: string): Promise<void> => saveToLibraryAsync(uri);

/** From Android 13 on, and on iOS, the system asks by itself where it has to. */
export async function maySaveToAlbum(): Promise<boolean> {
  if (Platform.OS !== "android" || Platform.Version >= 33) return true;
  const answer = await PermissionsAndroid.request(PermissionsAndroid.PERMISSIONS.WRITE_EXTERNAL_STORAGE, {
    title: "授予图片保存权限",
    message: "如不授予，将无法正常保存图片",
    buttonPositive: "确定",
  });
  return answer === PermissionsAndroid.RESULTS.GRANTED;
}
