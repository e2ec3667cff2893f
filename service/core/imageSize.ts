export interface Size {
  width: number;
  height: number;
}

/** Reads width and height from the head of a PNG, GIF, JPEG, WebP or SVG picture. */
export function imageSize(bytes: Buffer): Size | undefined {
  try {
    return png(bytes) ?? gif(bytes) ?? jpeg(bytes) ?? webp(bytes) ?? svg(bytes);
  } catch (error) {
    // The picture is truncated, and the read went past its end.
    if (error instanceof RangeError) return undefined;
    throw error;
  }
}

const ascii = (bytes: Buffer, from: number, length: number) => bytes.toString("latin1", from, from + length);

function png(bytes: Buffer): Size | undefined {
  if (ascii(bytes, 1, 3) !== "PNG") return undefined;
  return { width: bytes.readUInt32BE(16), height: bytes.readUInt32BE(20) };
}

function gif(bytes: Buffer): Size | undefined {
  if (ascii(bytes, 0, 3) !== "GIF") return undefined;
  return { width: bytes.readUInt16LE(6), height: bytes.readUInt16LE(8) };
}

function jpeg(bytes: Buffer): Size | undefined {
  if (bytes.readUInt16BE(0) !== 0xffd8) return undefined;
  for (let offset = 2; ; offset += 2 + bytes.readUInt16BE(offset + 2)) {
    const marker = bytes.readUInt8(offset + 1);
    const startsFrame = marker >= 0xc0 && marker <= 0xcf && ![0xc4, 0xc8, 0xcc].includes(marker);
    if (startsFrame) return { width: bytes.readUInt16BE(offset + 7), height: bytes.readUInt16BE(offset + 5) };
  }
}

function webp(bytes: Buffer): Size | undefined {
  if (ascii(bytes, 8, 4) !== "WEBP") return undefined;
  switch (ascii(bytes, 12, 4)) {
    case "VP8X":
      return { width: bytes.readUIntLE(24, 3) + 1, height: bytes.readUIntLE(27, 3) + 1 };
    case "VP8L": {
      const bits = bytes.readUInt32LE(21);
      return { width: (bits & 0x3fff) + 1, height: ((bits >> 14) & 0x3fff) + 1 };
    }
    default:
      return { width: bytes.readUInt16LE(26) & 0x3fff, height: bytes.readUInt16LE(28) & 0x3fff };
  }
}

function svg(bytes: Buffer): Size | undefined {
  const tag = /<svg[^>]*>/.exec(bytes.toString("utf8", 0, 4096))?.[0] ?? "";
  const width = /\swidth="([\d.]+)/.exec(tag)?.[1];
  const height = /\sheight="([\d.]+)/.exec(tag)?.[1];
  if (width && height) return { width: Number(width), height: Number(height) };
  const box = /\sviewBox="[\d.-]+[\s,]+[\d.-]+[\s,]+([\d.]+)[\s,]+([\d.]+)/.exec(tag);
  return box ? { width: Number(box[1]), height: Number(box[2]) } : undefined;
}
