import { CachedImage, type CachedImageProps } from "./image";

export interface ImageWithProgressProps extends CachedImageProps {
  source: { uri: string; headers?: Record<string, string> };
  /** Bytes that have come, while it loads. */
  onLoadedBytes: (loaded: number) => void;
}

export const ImageWithProgress = ({ onLoadedBytes, ...image }: ImageWithProgressProps) => (
  <CachedImage {...image} onProgress={({ loaded }) => onLoadedBytes(loaded)} />
);
