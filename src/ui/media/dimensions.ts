import { isGif, isSvg } from "@/common/files";

import type { Size } from "./galleryMotion";

/** How large pictures are drawn inside messages, in points. */

const IMAGE_MAX_HEIGHT = 350;
const IMAGE_MIN_DIMENSION = 50;
const BOX: Size = { width: 480, height: 270 };
const MIN_THUMBNAIL = 136;
const MAX_GIF_PIXELS = 100 * 1024 * 1024;

/** Fits a picture into the view and keeps its aspect ratio. Returns null when the picture has no size. */
export function calculateDimensions(
  height: number | undefined,
  width: number | undefined,
  viewWidth = 0,
  viewHeight = 0,
): Size | null {
  if (!height || !width) return null;
  const ratio = height / width;
  const scaleToHeight = (newHeight: number): Size => ({ width: newHeight / ratio, height: newHeight });
  const fitted = width > viewWidth ? viewWidth : Math.max(width, IMAGE_MIN_DIMENSION);
  const size: Size = { width: fitted, height: fitted * ratio };
  const limit = viewHeight || IMAGE_MAX_HEIGHT;
  if (size.height > limit) return scaleToHeight(limit);
  if (size.height >= IMAGE_MIN_DIMENSION) return size;
  const enlarged = scaleToHeight(IMAGE_MIN_DIMENSION);
  return enlarged.width <= viewWidth ? enlarged : size;
}

interface Sized extends Partial<Size> {
  mime_type?: string;
}

function fitThumbnailBox({ width, height }: Sized): Size {
  if (!width || !height) return BOX;
  if (width <= BOX.width && height <= BOX.height) return { width, height };
  const ratio = height / width;
  return ratio < BOX.height / BOX.width
    ? { width: BOX.width, height: Math.round(ratio * BOX.width) }
    : { width: Math.round(BOX.height / ratio), height: BOX.height };
}

export function calculateThumbnailDimensions(file: Sized): Size {
  // SVGs and GIFs keep their size. Those without a size are treated like photos without a size.
  const keepsSize = (isGif(file) || isSvg(file)) && file.width && file.height;
  const { width, height } = keepsSize ? (file as Size) : fitThumbnailBox(file);
  return { width: Math.max(width, MIN_THUMBNAIL), height: Math.max(height, MIN_THUMBNAIL) };
}

export const videoThumbnailDimensions = fitThumbnailBox;

/** Whether a GIF is too large to be shown: all its decoded frames are in memory at once. */
export const isGifTooLarge = (
  image: { format?: string; width: number; height: number; frame_count?: number } | undefined,
) => image?.format === "gif" && image.width * image.height * (image.frame_count ?? 1) > MAX_GIF_PIXELS;
