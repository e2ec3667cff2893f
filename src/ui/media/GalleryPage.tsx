import { useState } from "react";
import { StyleSheet, View } from "react-native";
import { useSafeAreaInsets } from "react-native-safe-area-context";

import { getSentCopy } from "@/actions/messaging/sendQueue";
import { getFilePreviewUrl, getFileThumbnailUrl, getFileUrl } from "@/client/files";
import { isSvg, isVideo } from "@/common/files";
import { Colors } from "@/constants/theme";
import { useScreenSize } from "@/navigation/column";
import { CachedImage } from "@/platform/image";
import { Text } from "@/platform/text";
import type { FileInfo } from "@/records/messaging";
import { imageSource, useImageSource } from "@/ui/kit/icons/imageSource";
import { Loading } from "@/ui/kit/pages/Loading";

import { fitInto } from "./galleryMotion";
import { ProgressiveImage } from "./ProgressiveImage";
import { VideoPlayer } from "./VideoPlayer";

export interface GalleryPageProps {
  file: FileInfo;
  isCurrent: boolean;
  /** Whether to load the full picture, not only its preview. */
  isFull: boolean;
  onLoadedBytes: (loaded: number) => void;
  onFullLoaded: () => void;
  onFullFailed: () => void;
  onFullScreen: (isOver: boolean) => void;
}

/** One picture or video at full size. Its neighbors load only previews, because the user may never open them. */
export function GalleryPage(props: GalleryPageProps) {
  const { file, isCurrent, isFull, onLoadedBytes, onFullLoaded, onFullFailed, onFullScreen } = props;
  const insets = useSafeAreaInsets();
  const [state, setState] = useState<"waiting" | "shown" | "broken">("waiting");
  const previewSource = useImageSource(file.preview_path ?? file.thumbnail_path);
  const sentCopy = isVideo(file) ? undefined : getSentCopy(file.id);
  const { width, height } = fitInto(useScreenSize(), file);
  if (isCurrent && isVideo(file))
    return <VideoPlayer uri={getFileUrl(file.id)} onFullScreen={onFullScreen} bottomInset={insets.bottom} />;
  return (
    <View pointerEvents="none" style={styles.page}>
      {state === "shown" && /png|gif|webp/.test(file.mime_type) && (
        // The dark lines of a transparent drawing could not be seen on black. The ground is a little smaller than the
        // picture, because rounding would show it as a light line around other pictures.
        <View style={[styles.drawing, { width: width - 2, height: height - 2 }]} />
      )}
      {state === "waiting" && !isSvg(file) && (
        // Shows the picture as it looked where the user opened it, until a larger one has loaded.
        <CachedImage
          source={sentCopy ? { uri: sentCopy } : (previewSource ?? imageSource(getFileThumbnailUrl(file.id)))}
          contentFit="contain"
          style={styles.picture}
        />
      )}
      <ProgressiveImage
        // An SVG is sharp at any size and needs no smaller preview.
        thumbnailUri={isSvg(file) ? getFileUrl(file.id) : getFilePreviewUrl(file.id)}
        imageUri={getFileUrl(file.id)}
        inViewPort={isCurrent && isFull}
        accessibilityLabel={file.name}
        style={[styles.picture, isSvg(file) && styles.drawing]}
        onLoad={() => setState("shown")}
        onError={() => setState("broken")}
        onImageProgress={onLoadedBytes}
        onImageLoadEnd={onFullLoaded}
        onImageError={onFullFailed}
      />
      {state === "waiting" && <Loading color={Colors.onFill} />}
      {state === "broken" && !isFull && <Text style={styles.broken}>{file.name || "图像"} 无法展现...</Text>}
    </View>
  );
}

const styles = StyleSheet.create({
  page: { flex: 1, alignItems: "center", justifyContent: "center" },
  picture: { position: "absolute", top: 0, right: 0, bottom: 0, left: 0 },
  drawing: { backgroundColor: Colors.surface },
  broken: { paddingHorizontal: 32, fontSize: 16, textAlign: "center", color: Colors.onFill },
});
