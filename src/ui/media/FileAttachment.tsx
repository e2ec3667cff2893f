import { LinearGradient } from "expo-linear-gradient";
import { memo, useState } from "react";
import { Image, StyleSheet, useWindowDimensions, View } from "react-native";

import { getSentCopy } from "@/actions/messaging/sendQueue";
import { getFileThumbnailUrl, getFileUrl, getFormattedFileSize } from "@/client/files";
import { formatDuration } from "@/common/dates";
import { isDocument, isSvg, isVideo } from "@/common/files";
import { Colors, Type } from "@/constants/theme";
import { CachedImage } from "@/platform/image";
import { Text } from "@/platform/text";
import type { FileUploadData } from "@/store/posts/types";
import { IconFont } from "@/ui/kit/icons/IconFont";
import { useImageSource } from "@/ui/kit/icons/imageSource";
import { HighlightedText } from "@/ui/text/HighlightedText";

import brokenImage from "@assets/pictures/brokenimage.png";

import { calculateDimensions, calculateThumbnailDimensions, videoThumbnailDimensions } from "./dimensions";
import { FileTypeIcon } from "./FileTypeIcon";
import type { Size } from "./galleryMotion";
import { LocalVideoStill } from "./LocalVideoStill";
import { ProgressBar } from "./ProgressBar";
import { ProgressiveImage } from "./ProgressiveImage";
import { SvgCachedImage } from "./SvgCachedImage";

interface Props {
  file: FileUploadData | undefined;
  /** The width of the row that shows name and size, and the maximum width of a picture. */
  wrapperWidth: number;
  /** In search results: the characters to highlight. */
  terms?: ReadonlySet<string>;
}

/** The file that a message carries: a picture or video at a size that fits, any other file as a row. */
export const FileAttachment = memo(function FileAttachment({ file, wrapperWidth, terms }: Props) {
  const window = useWindowDimensions();
  if (!file || file.status === "Deleted") return null;
  const longerSide = Math.max(window.width, window.height);
  const { upload_progress: uploadProgress = 0, reason, status } = file;
  return (
    <View>
      {!file.graphical ? (
        <FileLine file={file} width={wrapperWidth} terms={terms} />
      ) : isVideo(file) ? (
        <VideoThumbnail file={file} size={sizeOfVideo(file, wrapperWidth, 0.3 * longerSide)} />
      ) : (
        <ImageThumbnail file={file} size={sizeOfImage(file, wrapperWidth, 0.45 * longerSide)} />
      )}
      {status === "ToSend" && uploadProgress > 0 && (
        <ProgressBar color={Colors.primary} progress={uploadProgress} style={styles.progress} />
      )}
      {status === "SendFail" && reason && <Text style={styles.reason}>{reason}</Text>}
    </View>
  );
});

function sizeOfImage(file: FileUploadData, viewWidth: number, viewHeight: number): Size {
  const { width, height } = calculateThumbnailDimensions(file);
  return calculateDimensions(height, width, viewWidth, viewHeight)!;
}

function sizeOfVideo(file: FileUploadData, viewWidth: number, viewHeight: number): Size {
  if (file.width === 0 || file.height === 0) return { width: 150, height: 150 };
  const { width, height } = videoThumbnailDimensions(file);
  return calculateDimensions(height, width, viewWidth, viewHeight)!;
}

interface ThumbnailProps {
  file: FileUploadData;
  size: Size;
}

const SMALL = 48;

function ImageThumbnail({ file, size }: ThumbnailProps) {
  const { id, name } = file;
  const preview = useImageSource(file.preview_path)?.uri;
  const thumbnail = useImageSource(file.thumbnail_path)?.uri;
  const isDrawing = isSvg(file);
  const isSmall = !!file.width && !!file.height && Math.min(file.width, file.height) <= SMALL;
  // A strip, such as a picture of a single line of text, can be larger than the message.
  const width = Math.min(file.width ?? 0, size.width);
  const height = Math.min(file.height ?? 0, size.height);
  const box = !isSmall
    ? size
    : isDrawing
      ? { width: Math.max(width, SMALL), height: Math.max(height, SMALL) }
      : { width: Math.max(width, 136), height: Math.max(height, 70) };
  const picture = isSmall && isDrawing ? { width, height } : box;

  // Of a picture that is too long for its box, only the beginning is shown, because it is the easiest to recognize.
  const fit = isSmall
    ? ({ contentFit: "contain" } as const)
    : ({ contentFit: "cover", contentPosition: "top left" } as const);
  const localUri = file.localPath ?? file.local_path;
  const [isBroken, setBroken] = useState(false);
  const [isLoaded, setLoaded] = useState(false);
  const onLoad = () => {
    setBroken(false);
    setLoaded(!localUri);
  };
  const loadHandlers = { onLoad, onError: () => setBroken(true) };
  const sources = localUri
    ? { defaultSource: { uri: localUri } }
    : preview
      ? { imageUri: preview }
      : { thumbnailUri: thumbnail ?? getFileThumbnailUrl(id) };
  // The sender's own copy is visible until the picture from the service covers it. Through the transparent parts of an
  // animation, it would be visible even then.
  const isCovered = isLoaded && /gif|webp/.test(file.mime_type ?? "");
  const sentCopy = localUri || isCovered ? undefined : getSentCopy(id);
  // Most browsers cannot draw the HEIC pictures that their users send.
  const [isCopyBroken, setCopyBroken] = useState(false);
  return (
    <View style={[styles.picture, box]}>
      {sentCopy && (
        <View style={[styles.behind, picture]}>
          {isVideo(file) ? (
            <LocalVideoStill uri={sentCopy} />
          ) : (
            <CachedImage
              source={{ uri: sentCopy }}
              {...fit}
              onError={() => setCopyBroken(true)}
              style={styles.copy}
            />
          )}
        </View>
      )}
      {isDrawing && !localUri ? (
        <SvgCachedImage uri={getFileUrl(id)} accessibilityLabel={name} {...loadHandlers} {...picture} />
      ) : (
        <ProgressiveImage {...sources} {...fit} accessibilityLabel={name} {...loadHandlers} style={picture} />
      )}
      {isBroken && (!sentCopy || isCopyBroken) && (
        <View style={styles.broken}>
          <Image source={brokenImage} style={styles.brokenSign} />
          <Text numberOfLines={1} ellipsizeMode="middle" style={Type.small}>
            {name}
          </Text>
        </View>
      )}
    </View>
  );
}

const PLAY = 40;

function VideoThumbnail({ file, size }: ThumbnailProps) {
  const localUri = file.localPath ?? file.local_path;
  // The service reports the duration only once it has the video. Until then, the duration comes from the local file.
  const [ownDuration, setOwnDuration] = useState(0);
  const duration = file.duration || ownDuration;
  const onLoad = (seconds: number) => setOwnDuration(Math.floor(seconds));
  return (
    <View style={size}>
      {localUri ? (
        <LocalVideoStill uri={localUri} onLoad={onLoad} />
      ) : (
        <ImageThumbnail file={file} size={size} />
      )}
      <LinearGradient colors={SHADE} style={styles.shade} />
      <View
        style={[styles.play, { left: (size.width - PLAY) / 2, top: (size.height - PLAY) / 2 }]}
        pointerEvents="none"
      >
        <IconFont name="play" size={PLAY} color={Colors.onFill} />
      </View>
      {!!duration && <Text style={styles.duration}>{formatDuration(duration)}</Text>}
    </View>
  );
}

function FileLine({ file, width, terms }: { file: FileUploadData; width: number; terms: Props["terms"] }) {
  const { id, name, extension = "", size = 0 } = file;
  return (
    <View style={[styles.line, { width }]}>
      <View style={{ paddingTop: isDocument(file) ? 5 : 0 }}>
        <FileTypeIcon extension={extension} />
      </View>
      {!!id && (
        <View style={styles.texts}>
          <Text numberOfLines={2} ellipsizeMode="middle" style={styles.name}>
            {terms ? <HighlightedText text={name.trim()} terms={terms} /> : name.trim()}
          </Text>
          <Text numberOfLines={3} style={Type.small}>
            {getFormattedFileSize({ size })}
          </Text>
        </View>
      )}
    </View>
  );
}

const SHADE = ["rgba(0,0,0,0)", "rgba(0,0,0,0.15)", "rgba(0,0,0,0.35)"] as const;

const styles = StyleSheet.create({
  picture: {
    alignItems: "center",
    justifyContent: "center",
    borderWidth: 1,
    borderColor: "#DFDFE3",
    borderRadius: 5,
    overflow: "hidden",
  },
  behind: { position: "absolute" },
  copy: { flex: 1 },
  broken: { position: "absolute", maxWidth: "100%", alignItems: "center", gap: 8, padding: 8 },
  brokenSign: { width: 24, height: 24 },
  shade: { position: "absolute", left: 0, right: 0, bottom: 0, height: 40, pointerEvents: "none" },
  play: {
    position: "absolute",
    width: PLAY,
    height: PLAY,
    borderRadius: PLAY / 2,
    overflow: "hidden",
    backgroundColor: "rgba(0,0,0,0.3)",
  },
  duration: { position: "absolute", right: 8, bottom: 4, fontSize: 12, color: Colors.onFill },
  line: { flexDirection: "row", gap: 12, padding: 12, paddingTop: 10 },
  texts: { flex: 1, minWidth: 0, gap: 4 },
  name: { ...Type.row, fontSize: 16, lineHeight: 22 },
  progress: { position: "absolute", bottom: 0 },
  reason: { ...Type.small, color: Colors.danger, padding: 8 },
});
