import { useState } from "react";

import { CachedImage } from "@/platform/image";
import { imageSource } from "@/ui/kit/icons/imageSource";
import { getQELEmojiURl } from "@/ui/text/emojis";

const LIMIT = 125;
const LARGEST = { width: LIMIT, height: LIMIT };

/** Returns the size of a sticker, which follows the picture's proportions. Small pictures are not enlarged. */
export function fitSticker({ width, height }: { width: number; height: number }) {
  if (!width || !height) return LARGEST;
  const ratio = width / height;
  return ratio < 1
    ? { width: LIMIT * ratio, height: Math.min(height, LIMIT) }
    : { width: Math.min(width, LIMIT), height: LIMIT / ratio };
}

/** A sticker that is a message of its own. */
export function BigSticker({ emojiName }: { emojiName: string }) {
  const [size, setSize] = useState(LARGEST);
  return (
    <CachedImage
      accessibilityLabel="贴图"
      source={imageSource(getQELEmojiURl(emojiName))}
      contentFit="contain"
      onLoad={({ source }) => setSize(fitSticker(source))}
      style={size}
    />
  );
}
