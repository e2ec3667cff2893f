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
 * A picture that is fetched once and then cached on the phone. If it fails to load, it is tried again when the network
 * or the service is back. Without a label, screen readers skip it.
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
      // Emitted after each new connection to the service.
      AppEventBus.on("modify_sync_data_status", (isRunning) => isRunning || retry()),
    ];
    return () => stops.forEach((stop) => stop());
  }, [hasFailed]);
  // Browsers cache only pictures that they fetch by themselves, without headers. They add the session's cookie.
  const shownSource = Platform.OS === "web" && typeof source === "object" ? { uri: source.uri } : source;
  return (
    <Image
      key={attempt}
      source={shownSource}
      accessibilityLabel={accessibilityLabel}
      // On iOS, screen readers skip pictures that are not accessible.
      accessible={Platform.OS === "ios" && accessibilityLabel !== ""}
      onError={async (event) => {
        if (Platform.OS === "android" && typeof source === "object")
          await deleteCachedImage(source.uri).catch(() => {});
        setFailed(true);
        onError?.(event);
      }}
      {...props}
    />
  );
}

/**
 * The style of the view that an enlargeable picture fills. Phones decode a picture only as finely as its size requires,
 * so the view is three times as large and scaled down. Scaling the picture itself has no effect, because iPhones take
 * that into account. In an even larger view, some phones could not draw long pictures.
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
 * Removes a failed picture from the cache. Android caches any response, such as the sign-in page of a network, and that
 * would be saved to the album as the picture.
 */
async function deleteCachedImage(uri: string): Promise<void> {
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
