import { requireOptionalNativeModule } from "expo";
import { getPermissionsAsync, saveToLibraryAsync } from "expo-media-library/legacy";
import { PermissionsAndroid, Platform } from "react-native";

/** The interface of `modules/public-downloads`, which exists only on Android. */
interface PublicDownloadsModule {
  /** Returns the path of the copy, which replaces the app's earlier copy with the same name. */
  save(uri: string, name: string, mimeType: string): Promise<string>;
}

const downloads = requireOptionalNativeModule<PublicDownloadsModule>("PublicDownloads");

/** Whether files can be saved to a public folder without a share sheet. iOS has such a place only for pictures. */
export const HAS_DOWNLOADS = Platform.OS === "android";

/** Puts a copy of a local picture or video into the phone's album. Its name needs an extension. */
export const saveToAlbum = (uri: string): Promise<void> => saveToLibraryAsync(uri);

/** Copies a local file to the public downloads. Returns its path, or null where the system shows the file by itself. */
export async function saveToDownloads(uri: string, name: string, mimeType = ""): Promise<string | null> {
  if (!downloads) throw new Error("There is no public folder");
  return downloads.save(uri, name, mimeType);
}

const permissionTexts = {
  image: { title: "授予图片保存权限", message: "如不授予，将无法正常保存图片" },
  file: { title: "授予文件保存权限", message: "如不授予，将无法正常保存文件" },
};

/** Asks for permission to save. From Android 13 on, and on iOS, the system asks by itself; on iOS only once. */
export async function requestSavePermission(kind: keyof typeof permissionTexts): Promise<boolean> {
  if (Platform.OS === "ios") return kind === "file" || (await getPermissionsAsync(true)).status !== "denied";
  if (Platform.OS !== "android" || Platform.Version >= 33) return true;
  const answer = await PermissionsAndroid.request(PermissionsAndroid.PERMISSIONS.WRITE_EXTERNAL_STORAGE, {
    ...permissionTexts[kind],
    buttonPositive: "确定",
  });
  return answer === PermissionsAndroid.RESULTS.GRANTED;
}
