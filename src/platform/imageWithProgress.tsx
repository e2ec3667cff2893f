import { CachedImage, type CachedImageProps } from "./image";

export interface ImageWithProgressProps extends CachedImageProps {
  source: { uri: string; headers?: Record<string, string> };
  /** Called while the picture loads, with the number of bytes received. */
  onLoadedBytes: (loaded: number) => void;
}

export const ImageWithProgress = ({ onLoadedBytes, ...image }: ImageWithProgressProps) => (
  <CachedImage {...image} onProgress={({ loaded }) => onLoadedBytes(loaded)} />
);
