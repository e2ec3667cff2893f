import { StyleSheet } from "react-native";

import { getFileThumbnailUrl } from "@/client/files";
import { joinLines } from "@/common/characters";
import { isVideo } from "@/common/files";
import { Status, Types } from "@/constants/posts";
import { Type } from "@/constants/theme";
import { getCombinedText } from "@/domain/posts";
import { CachedImage } from "@/platform/image";
import { Text } from "@/platform/text";
import type { StoredPost } from "@/store/posts/types";
import { imageSource, useImageSource } from "@/ui/kit/icons/imageSource";

import { getWrittenText } from "../postPreview";
import { PreviewText } from "../PreviewText";

/** A short preview of an important message. Documents are shown in a `FileRow` instead. */
export function FlaggedPreview({ post }: { post: StoredPost }) {
  const { type, file } = post;
  if (type === Types.CustomFile && file?.graphical && file.status !== "Deleted")
    // The path of a video leads to the film itself, which can't be shown as a picture.
    return <Picture id={file.id} path={isVideo(file) ? undefined : file.path} />;
  return (
    <Text numberOfLines={2} style={styles.text}>
      <PreviewText text={getText(post)} size={styles.text.fontSize} />
    </Text>
  );
}

function Picture({ id, path }: { id: number; path?: string }) {
  const stored = useImageSource(path);
  return (
    <CachedImage
      accessibilityLabel="图像"
      source={stored ?? imageSource(getFileThumbnailUrl(id))}
      style={styles.picture}
    />
  );
}

function getText(post: StoredPost): string {
  const { type, status, message } = post;
  if (status === Status.RECALL) return "撤回一条消息";
  if (type === Types.CustomCombine) return `[聊天记录] ${getCombinedText(message)}`;
  return joinLines(getWrittenText(post), "\n");
}

const styles = StyleSheet.create({
  text: { ...Type.row, lineHeight: 24 },
  picture: { width: 93, height: 93, borderRadius: 4 },
});
