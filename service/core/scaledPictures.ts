/** Reduced versions of pictures, which are shown until somebody opens the original. */
import sharp from "sharp";

import type { Bytes } from "./data";

/** In pixels. `shorter` is a minimum: without it, a long screenshot would become a thin line. */
const sizes = { thumbnail: { longer: 480, shorter: 200 }, preview: { longer: 1280, shorter: 400 } };
export type ScaledSize = keyof typeof sizes;
export const scaledSizes = Object.keys(sizes) as ScaledSize[];

const cache = new WeakMap<Bytes, Partial<Record<ScaledSize, Promise<Bytes>>>>();

/** Scales the picture on the first request. Drawings and broken pictures can't be scaled and stay as they are. */
export function scalePicture(picture: Bytes, size: ScaledSize): Promise<Bytes> {
  const versions = cache.get(picture) ?? {};
  cache.set(picture, versions);
  return (versions[size] ??= resize(picture, size).catch(() => picture));
}

/** Whether a camera has saved the picture on its side. From orientation 5 on, width and height are swapped. */
export const isRotated = ({ content }: Bytes) =>
  sharp(Buffer.from(content))
    .metadata()
    .then(({ orientation = 1 }) => orientation > 4)
    .catch(() => false);

async function resize(picture: Bytes, size: ScaledSize): Promise<Bytes> {
  // Animations are not scaled for the preview, so that they keep moving.
  const isAnimated = picture.mime_type === "image/gif" && size === "preview";
  if (picture.mime_type.includes("svg") || isAnimated) return picture;
  const original = sharp(Buffer.from(picture.content));
  const { width, height } = await original.metadata();
  const { longer, shorter } = sizes[size];
  const maxSide = Math.max(longer, Math.round((shorter * Math.max(width, height)) / Math.min(width, height)));
  const content = await original
    .rotate()
    .resize({ width: maxSide, height: maxSide, fit: "inside", withoutEnlargement: true })
    .webp({ quality: 80 })
    .toBuffer();
  return { mime_type: "image/webp", content };
}
