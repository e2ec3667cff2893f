import { useState } from "react";

import { CachedImage, type CachedImageProps } from "@/platform/image";
import { ImageWithProgress } from "@/platform/imageWithProgress";

const FAST_IMAGE_MAX_RETRIES = 3;

export interface RetryingImageProps extends Omit<CachedImageProps, "onError" | "onProgress"> {
  onLoadedBytes?: (loaded: number) => void;
  /** It has failed for good. */
  onError?: () => void;
}

/** A picture that is asked for up to three times more when it fails. */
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
