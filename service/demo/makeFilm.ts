/**
 * Draws the video of the demo chats: a slow walk through a landscape. The result is committed: run this only after a
 * change, by `npx tsx service/demo/makeFilm.ts`.
 */
import { writeFileSync } from "node:fs";
import sharp from "sharp";

import { photo } from "../core/pictures";

const [width, height, seconds, rate] = [320, 180, 8, 8];

/** Encodes an element of the container: its id, the length of its content, and the content. */
function element(id: number, ...content: Buffer[]): Buffer {
  const body = Buffer.concat(content);
  const head = Buffer.from(id.toString(16), "hex");
  const length = Buffer.alloc(4);
  length.writeUInt32BE(0x10000000 + body.length);
  return Buffer.concat([head, length, body]);
}
const uint = (id: number, value: number) => {
  const bytes = Buffer.alloc(4);
  bytes.writeUInt32BE(value);
  return element(id, bytes);
};
const double = (id: number, value: number) => {
  const bytes = Buffer.alloc(8);
  bytes.writeDoubleBE(value);
  return element(id, bytes);
};
const text = (id: number, value: string) => element(id, Buffer.from(value));

function block(frame: Buffer, ms: number): Buffer {
  const head = Buffer.from([0x81, 0, 0, 0x80]);
  head.writeInt16BE(ms, 1);
  return element(0xa3, head, frame);
}

const landscape = await sharp(photo(0, width * 3, height))
  .raw()
  .toBuffer();
const frames = await Promise.all(
  Array.from({ length: seconds * rate }, async (_, i) => {
    const left = Math.round((i / (seconds * rate - 1)) * width * 2);
    const picture = await sharp(landscape, { raw: { width: width * 3, height, channels: 3 } })
      .extract({ left, top: 0, width, height })
      .webp({ quality: 60, effort: 6 })
      .toBuffer();
    if (i === 0) writeFileSync("service/demo/film.webp", picture);
    // The picture's own container has two headers, which are followed by a VP8 key frame.
    return picture.subarray(20, 20 + picture.readUInt32LE(16));
  }),
);

const clusters = Array.from({ length: seconds }, (_, second) =>
  element(
    0x1f43b675,
    uint(0xe7, second * 1000),
    ...frames
      .slice(second * rate, (second + 1) * rate)
      .map((frame, i) => block(frame, Math.round((i * 1000) / rate))),
  ),
);
const info = element(
  0x1549a966,
  uint(0x2ad7b1, 1_000_000),
  double(0x4489, seconds * 1000),
  text(0x4d80, "demo"),
  text(0x5741, "demo"),
);
const video = element(0xe0, uint(0xb0, width), uint(0xba, height));
const track = element(0xae, uint(0xd7, 1), uint(0x73c5, 1), uint(0x83, 1), text(0x86, "V_VP8"), video);
const tracks = element(0x1654ae6b, track);
/** Where each second begins, so that players can seek. All numbers are equally long, so the table's length is fixed. */
const makeCues = (first: number) => {
  let position = first;
  const cues = clusters.map((cluster, second) => {
    const place = element(0xb7, uint(0xf7, 1), uint(0xf1, position));
    position += cluster.length;
    return element(0xbb, uint(0xb3, second * 1000), place);
  });
  return element(0x1c53bb6b, ...cues);
};
const cues = makeCues(info.length + tracks.length + makeCues(0).length);
const head = element(
  0x1a45dfa3,
  uint(0x4286, 1),
  uint(0x42f7, 1),
  uint(0x42f2, 4),
  uint(0x42f3, 8),
  text(0x4282, "webm"),
  uint(0x4287, 2),
  uint(0x4285, 2),
);
const film = Buffer.concat([head, element(0x18538067, info, tracks, cues, ...clusters)]);
writeFileSync("service/demo/film.webm", film);
