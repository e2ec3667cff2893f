import { useState } from "react";

import { CachedImage, type CachedImageProps } from "@/platform/image";
import { ImageWithProgress } from "@/platform/imageWithProgress";

const FAST_IMAGE_MAX_RETRIES = 3;

export interface RetryingImageProps extends Omit<CachedImageProps, "onError" | "onProgress"> {
  onLoadedBytes?: (loaded: number) => void;
  /** Called when the last retry has failed. */
  onError?: () => void;
}

/** A picture that is retried up to three times when it fails to load. */
export function RetryingImage({ source, onLoadedBytes, onError, ...image }: RetryingImageProps) {
  const [retry, setRetry] = useState(0);
  const handleError = () => (retry < FAST_IMAGE_MAX_RETRIES ? setRetry(retry + 1) : onError?.());
  const props = { ...image, onError: handleError };
  return onLoadedBytes && typeof source === "object" ? (
    <ImageWithProgress key={retry} source={source} onLoadedBytes={onLoadedBytes} {...props} />
  ) : (
    <CachedImage key={retry} source={source} {...props} />
  );
}
