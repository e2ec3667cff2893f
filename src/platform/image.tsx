import { Image, type ImageProps } from "expo-image";
import { useEffect, useState } from "react";
import { Platform, StyleSheet, type ViewStyle } from "react-native";

import { AppEventBus } from "@/common/appEventBus";

import { deleteFile } from "./files";
import { onConnectionChange } from "./network";

export interface CachedImageProps extends Omit<ImageProps, "source"> {
  source: { uri: string; headers?: Record<string, string> } | number;
}

/**
 * A picture that is fetched once and then kept on the phone. What did not come for want of a connection is asked for
 * again when that is back, or the service. Without a label it is an ornament to screen readers.
 */
export function CachedImage({ source, accessibilityLabel = "", onError, ...props }: CachedImageProps) {
  const [hasFailed, setFailed] = useState(false);
  const [attempt, setAttempt] = useState(0);
  useEffect(() => {
    if (!hasFailed) return;
    const retry = () => {
      setFailed(false);
      setAttempt((count) => count + 1);
    };
    const stops = [
      onConnectionChange((connected) => connected && retry()),
      // Each new connection to the service brings one.
      AppEventBus.on("modify_sync_data_status", (isRunning) => isRunning || retry()),
    ];
    return () => stops.forEach((stop) => stop());
  }, [hasFailed]);
  // Browsers send the session's cookie with pictures, and cache only what they fetch by themselves.
  const shown = Platform.OS === "web" && typeof source === "object" ? { uri: source.uri } : source;
  return (
    <Image
      key={attempt}
      source={shown}
      accessibilityLabel={accessibilityLabel}
      // iPhones pass over what is no element of its own.
      accessible={Platform.OS === "ios" && accessibilityLabel !== ""}
      onError={async (event) => {
        if (Platform.OS === "android" && typeof source === "object")
          await dropCopy(source.uri).catch(() => {});
        setFailed(true);
        onError?.(event);
      }}
      {...props}
    />
  );
}

/**
 * For the view around a picture that can be enlarged; the picture fills it. Phones unpack none finer than its place, so this
 * one is three times as large, and drawn the smaller. In the picture's own style that would be in vain: iPhones count the
 * scale in. A view still larger would ask more of a long picture than some phones can draw.
 */
export const ZOOMABLE_IMAGE_STYLE = Platform.select<ViewStyle>({
  web: StyleSheet.absoluteFill,
  default: {
    position: "absolute",
    top: "-100%",
    left: "-100%",
    width: "300%",
    height: "300%",
    transform: [{ scale: 1 / 3 }],
  },
});

/**
 * Android keeps whatever was answered in a picture's place, such as the page of a network that wants a sign-in: it would
 * be saved to the album as that picture.
 */
async function dropCopy(uri: string): Promise<void> {
  const copy = await getCachedImagePath(uri);
  if (copy) await deleteFile(copy);
}

export async function clearImageCache(): Promise<void> {
  await Promise.all([Image.clearMemoryCache(), Image.clearDiskCache()]);
}

/** Address of the local copy of a picture that was shown before; null when there is none, as in the browser. */
export async function getCachedImagePath(uri: string): Promise<string | null> {
  const path = await Image.getCachePathAsync(uri);
  return path && (path.startsWith("file:") ? path : `file://${path}`);
}
