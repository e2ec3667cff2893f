import { ImageManipulator, SaveFormat } from "expo-image-manipulator";
import * as Picker from "expo-image-picker";

import { statFile } from "./files";

export interface PickedImage {
  path: string;
  filename: string;
  mime: string;
  size: number;
  width: number;
  height: number;
}

const AVATAR_SIZE = 400;

/** All functions give what the user has chosen; nothing when he leaves without choosing. */

export async function takePhoto(): Promise<PickedImage | null> {
  const { assets } = await Picker.launchCameraAsync({ mediaTypes: "images" });
  return assets?.[0] ? toPicked(assets[0]) : null;
}

export async function pickPhotos(limit: number): Promise<PickedImage[]> {
  const { assets } = await Picker.launchImageLibraryAsync({
    mediaTypes: ["images", "videos"],
    allowsMultipleSelection: true,
    orderedSelection: true,
    selectionLimit: limit,
  });
  // Some Android pickers and all browsers ignore the limit.
  return Promise.all((assets ?? []).slice(0, limit).map(toPicked));
}

/** A square picture of 400 × 400 for avatars and logos. */
export async function pickAvatar(from: "camera" | "album"): Promise<PickedImage | null> {
  const open = from === "camera" ? Picker.launchCameraAsync : Picker.launchImageLibraryAsync;
  const { assets } = await open({ mediaTypes: "images", allowsEditing: true, aspect: [1, 1] });
  return assets?.[0] ? cropSquare(assets[0]) : null;
}

/** Where the system has no cropper, the middle of the picture is taken. */
async function cropSquare(asset: Picker.ImagePickerAsset): Promise<PickedImage> {
  const side = Math.min(asset.width, asset.height);
  const square = ImageManipulator.manipulate(asset.uri)
    .crop({
      originX: Math.floor((asset.width - side) / 2),
      originY: Math.floor((asset.height - side) / 2),
      width: side,
      height: side,
    })
    .resize({ width: AVATAR_SIZE, height: AVATAR_SIZE });
  const image = await (await square.renderAsync()).saveAsync({ format: SaveFormat.JPEG, compress: 0.9 });
  return toPicked({ ...image, fileName: "avatar.jpg", mimeType: "image/jpeg" });
}

async function toPicked(asset: Picker.ImagePickerAsset): Promise<PickedImage> {
  const { uri, width, height } = asset;
  return {
    path: uri,
    filename: asset.fileName ?? uri.split("/").at(-1) ?? "",
    mime: asset.mimeType ?? (asset.type === "video" ? "video/mp4" : "image/jpeg"),
    size: asset.fileSize ?? (await statFile(uri))?.size ?? 0,
    width,
    height,
  };
}
