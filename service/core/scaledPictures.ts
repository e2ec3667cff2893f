/** The small forms in which pictures are looked at until somebody wants the whole. */
import sharp from "sharp";

import type { Bytes } from "./data";

/** In pixels. The shorter side of a long screenshot would come to nothing. */
const sizes = { thumbnail: { longer: 480, shorter: 200 }, preview: { longer: 1280, shorter: 400 } };
export type ScaledSize = keyof typeof sizes;
export const scaledSizes = Object.keys(sizes) as ScaledSize[];

const made = new WeakMap<Bytes, Partial<Record<ScaledSize, Promise<Bytes>>>>();

/** Made when it is first asked for. What cannot be made smaller stays as it is: drawings and broken pictures. */
export function scalePicture(picture: Bytes, size: ScaledSize): Promise<Bytes> {
  const forms = made.get(picture) ?? {};
  made.set(picture, forms);
  return (forms[size] ??= draw(picture, size).catch(() => picture));
}

/** Cameras save pictures lying on their side and note it; from 5 on width and height change places. */
export const isOnItsSide = ({ content }: Bytes) =>
  sharp(Buffer.from(content))
    .metadata()
    .then(({ orientation = 1 }) => orientation > 4)
    .catch(() => false);

async function draw(picture: Bytes, size: ScaledSize): Promise<Bytes> {
  // An animation moves in its preview.
  const isAnimated = picture.mime_type === "image/gif" && size === "preview";
  if (picture.mime_type.includes("svg") || isAnimated) return picture;
  const original = sharp(Buffer.from(picture.content));
  const { width, height } = await original.metadata();
  const { longer, shorter } = sizes[size];
  const side = Math.max(longer, Math.round((shorter * Math.max(width, height)) / Math.min(width, height)));
  const content = await original
    .rotate()
    .resize({ width: side, height: side, fit: "inside", withoutEnlargement: true })
    .webp({ quality: 80 })
    .toBuffer();
  return { mime_type: "image/webp", content };
}
