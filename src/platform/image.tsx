import { Image, type ImageProps } from "expo-image";
import { useEffect, useState } from "react";
import { Platform } from "react-native";

import { onConnectionChange } from "./network";

export interface CachedImageProps extends Omit<ImageProps, "source"> {
  source: { uri: string; headers?: Record<string, string> } | number;
}

/**
 * A picture that is fetched once and then kept on the phone. What did not come for want of a connection is asked for
 * again when that is back. Without a label it is an ornament to screen readers.
 */
export function CachedImage({ source, accessibilityLabel = "", onError, ...props }: CachedImageProps) {
  const [hasFailed, setFailed] = useState(false);
  const [attempt, setAttempt] = useState(0);
  useEffect(() => {
    if (!hasFailed) return;
    return onConnectionChange((connected) => {
      if (!connected) return;
      setFailed(false);
      setAttempt((count) => count + 1);
    });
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
      onError={(event) => {
        setFailed(true);
        onError?.(event);
      }}
      {...props}
    />
  );
}

export async function clearImageCache(): Promise<void> {
  await Promise.all([Image.clearMemoryCache(), Image.clearDiskCache()]);
}

/** Address of the local copy of a picture that was shown before; null when there is none, as in the browser. */
export async function getCachedImagePath(uri: string): Promise<string | null> {
  const path = await Image.getCachePathAsync(uri);
  return path && (path.startsWith("file:") ? path : `file://${path}`);
}
