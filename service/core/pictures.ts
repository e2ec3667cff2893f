/** Draws pictures: avatars, logos, covers, and the photographs of the demo chats. */
import { existsSync, readFileSync } from "node:fs";
import { deflateSync } from "node:zlib";

import { data, newId } from "./data";
import type { Id } from "../../src/records/common";
import type { Image } from "../../src/records/organisation";

const svgType = "image/svg+xml";

const escape = (text: string) =>
  text.replace(/[&<>"]/g, (c) => ({ "&": "&amp;", "<": "&lt;", ">": "&gt;", '"': "&quot;" })[c]!);

/** Returns a number that depends only on the text, so that equal names get equal colors. */
const hash = (text: string) => [...text].reduce((h, c) => (h * 31 + c.codePointAt(0)!) >>> 0, 7);

const font = `font-family="PingFang SC, Noto Sans SC, Noto Sans CJK SC, Microsoft YaHei, sans-serif"`;

const palette: [string, string][] = [
  ["#5B8DEF", "#3D6BD9"],
  ["#37B8A8", "#1E9486"],
  ["#F29B5C", "#E07A34"],
  ["#8C7AE6", "#6A57CC"],
  ["#EF7F8E", "#D95A6C"],
  ["#4DB6E2", "#2A93C4"],
  ["#7BB661", "#5A9642"],
  ["#C589D8", "#A566BB"],
];

function drawing(width: number, height: number, body: string): string {
  const size = `width="${width}" height="${height}" viewBox="0 0 ${width} ${height}"`;
  return `<svg xmlns="http://www.w3.org/2000/svg" ${size}>${body}</svg>`;
}

function gradient([from, to]: [string, string]): string {
  return `<defs><linearGradient id="g" x2="0.6" y2="1"><stop stop-color="${from}"/><stop offset="1" stop-color="${to}"/></linearGradient></defs>`;
}

/** Returns the last two characters of a Chinese name, or the initials of any other name. */
function initials(name: string): string {
  if (/\p{Script=Han}/u.test(name)) return [...name].slice(-2).join("");
  const words = name.trim().split(/\s+/);
  return words
    .map((w) => w[0]?.toUpperCase() ?? "")
    .slice(0, 2)
    .join("");
}

function drawInitials(text: string, colors: [string, string], radius: number): string {
  const size = text.length > 1 ? 76 : 104;
  return drawing(
    200,
    200,
    `${gradient(colors)}<rect width="200" height="200" rx="${radius}" fill="url(#g)"/>` +
      `<text x="100" y="102" ${font} font-size="${size}" font-weight="500" fill="#fff" text-anchor="middle" dominant-baseline="central">${escape(text)}</text>`,
  );
}

/** Stores a picture. Both of its sizes get the same content. */
export function addImage(content: Buffer | string, mime_type = svgType, id: Id = newId()): Image {
  const image = { id, small: `images/formal/${id}/small.png`, large: `images/formal/${id}/large.png` };
  data.images.set(id, image);
  data.media.set(image.small, { content, mime_type });
  data.media.set(image.large, { content, mime_type });
  return image;
}

export function avatarFor(name: string, id?: Id): Image {
  return addImage(drawInitials(initials(name), palette[hash(name) % palette.length]!, 0), svgType, id);
}

export function logoFor(name: string, id?: Id): Image {
  return addImage(drawInitials(name[0] ?? "", palette[hash(name) % palette.length]!, 0), svgType, id);
}

/** The logo of enterprises that have not chosen one. The client uses the same path. */
export function defaultLogo(): Image {
  const path = "images/formal/default/enterprise";
  return { id: "", small: `${path}/small.png`, large: `${path}/large.png` };
}

const building =
  `<path d="M62 150V58l50-18v110M112 150V76l28 10v64M48 150h104" fill="none" stroke="#fff" stroke-width="9" stroke-linejoin="round" stroke-linecap="round"/>` +
  `<path d="M78 74h16M78 94h16M78 114h16" stroke="#fff" stroke-width="8" stroke-linecap="round"/>`;

const pick = <T>(list: readonly T[], n: number) => list[n % list.length]!;

// --- Drawings of the app; the service must be started in the project's folder ---

/** A picture emoji or a sticker by its name. */
export function emoji(name: string): string | undefined {
  const file = `assets/emoji/${name}.svg`;
  return /^\w+$/.test(name) && existsSync(file) ? readFileSync(file, "utf8") : undefined;
}

const assistant = () => {
  const head = readFileSync("assets/pictures/kobi_head.svg", "utf8");
  return drawing(
    200,
    200,
    `<rect width="200" height="200" fill="#E3ECFF"/><g transform="translate(20 24) scale(3.35)">${head}</g>`,
  );
};

const enterprise = drawing(
  200,
  200,
  `${gradient(["#7C93B8", "#56709B"])}<rect width="200" height="200" fill="url(#g)"/>${building}`,
);

/** Pictures below the image prefix that belong to no record. */
export const fixedPictures = new Map([
  ["images/formal/kobi_small.png", assistant()],
  ["images/formal/default/enterprise/small.png", enterprise],
  ["images/formal/default/enterprise/large.png", enterprise],
]);

export function assistantPicture(): Image {
  const path = "images/formal/kobi_small.png";
  return { id: "", small: path, large: path };
}

// --- Files ---

type Color = [number, number, number];

/** Sky, horizon, hills, foreground. */
const scenes: [Color, Color, Color, Color][] = [
  [
    [142, 197, 240],
    [255, 241, 214],
    [111, 165, 139],
    [52, 108, 92],
  ],
  [
    [255, 190, 150],
    [255, 142, 122],
    [142, 108, 138],
    [82, 64, 100],
  ],
  [
    [150, 208, 230],
    [236, 248, 246],
    [95, 168, 211],
    [27, 98, 150],
  ],
  [
    [38, 54, 92],
    [122, 140, 190],
    [36, 56, 91],
    [18, 30, 52],
  ],
  [
    [255, 226, 170],
    [250, 200, 130],
    [201, 139, 82],
    [130, 82, 48],
  ],
];

/** Mixes two colors: `a` up to 0, `b` from 1 on, and a mixture in between. */
function mix(a: Color, b: Color, ratio: number): Color {
  if (ratio <= 0) return a;
  if (ratio >= 1) return b;
  return [a[0] + (b[0] - a[0]) * ratio, a[1] + (b[1] - a[1]) * ratio, a[2] + (b[2] - a[2]) * ratio];
}

/** Draws a landscape as PNG, a different one for each seed. */
export function photo(seed: number, width: number, height: number): Buffer {
  const [sky, horizon, hills, front] = pick(scenes, seed);
  /** The y position of a ridge in each column. */
  const ridge = (base: number, rise: number, shift: number) =>
    Array.from({ length: width }, (_, column) => {
      const x = column / width;
      return height * (base - rise * (Math.sin(x * 5 + shift) * 0.6 + Math.sin(x * 11 + shift * 2) * 0.25));
    });
  const [far, near] = [ridge(0.58, 0.13, seed), ridge(0.8, 0.07, seed + 2)];
  const sun = { x: width * (0.2 + (seed % 6) / 10), y: height * 0.26, r: Math.min(width, height) * 0.09 };
  const sunlight: Color = [255, 252, 240];
  const rows = Buffer.alloc((width * 3 + 1) * height);
  let index = 0;
  for (let y = 0; y < height; y++) {
    index++;
    const air = mix(sky, horizon, y / (height * 0.7));
    for (let x = 0; x < width; x++) {
      const behind = mix(sunlight, air, Math.hypot(x - sun.x, y - sun.y) - sun.r);
      const color = mix(mix(behind, hills, y - far[x]!), front, y - near[x]!);
      rows[index++] = color[0];
      rows[index++] = color[1];
      rows[index++] = color[2];
    }
  }
  return png(width, height, rows);
}

/** Encodes rows of RGB values, each preceded by a filter byte, as PNG. */
function png(width: number, height: number, rows: Buffer): Buffer {
  const chunk = (type: string, content: Buffer) => {
    const body = Buffer.concat([Buffer.from(type), content]);
    const frame = Buffer.alloc(8);
    frame.writeUInt32BE(content.length);
    frame.writeUInt32BE(crc32(body), 4);
    return [frame.subarray(0, 4), body, frame.subarray(4)];
  };
  const head = Buffer.alloc(13);
  head.writeUInt32BE(width);
  head.writeUInt32BE(height, 4);
  head.set([8, 2], 8);
  return Buffer.concat([
    Buffer.from("\x89PNG\r\n\x1a\n", "latin1"),
    ...chunk("IHDR", head),
    ...chunk("IDAT", deflateSync(rows, { level: 3 })),
    ...chunk("IEND", Buffer.alloc(0)),
  ]);
}

function crc32(bytes: Buffer): number {
  let crc = ~0;
  for (const byte of bytes) {
    crc ^= byte;
    for (let bit = 0; bit < 8; bit++) crc = (crc >>> 1) ^ (crc & 1 ? 0xedb88320 : 0);
  }
  return ~crc >>> 0;
}

/** Returns the picture that represents a file which is not a picture itself. */
export function filePicture({ extension, mime_type }: { extension: string; mime_type: string }) {
  // Videos get a black frame, because any scene could be mistaken for their content.
  if (mime_type.startsWith("video/"))
    return { mime_type: "image/png", content: png(640, 360, Buffer.alloc((640 * 3 + 1) * 360)) };
  const sheet = `<path d="M50 20h70l36 36v124H50z" fill="#fff" stroke="#C9D2E0" stroke-width="4"/><path d="M120 20v36h36" fill="#E8EDF5" stroke="#C9D2E0" stroke-width="4"/>`;
  const label = `<text x="103" y="130" ${font} font-size="30" font-weight="700" fill="#5B8DEF" text-anchor="middle">${escape(extension.slice(0, 4).toUpperCase())}</text>`;
  const back = `<rect width="200" height="200" fill="#F4F6FA"/>`;
  return { mime_type: svgType, content: drawing(200, 200, back + sheet + label) };
}

/** Draws and stores the picture on the card of a template, and returns its path. */
export function coverFor(name: string): string {
  const n = hash(name);
  const path = `images/template/${n}.svg`;
  const card = (x: number, y: number, width: number, opacity: number) =>
    `<rect x="${x}" y="${y}" width="${width}" height="22" rx="11" fill="#fff" opacity="${opacity}"/>`;
  const lines = [0, 1, 2].map((i) =>
    card(70 + i * 26, 62 + i * 38, 130 + ((n >> i) % 4) * 16, 0.9 - i * 0.2),
  );
  const branch = `<path d="M58 73v76M58 111h38M58 149h64" fill="none" stroke="#fff" stroke-width="4" opacity="0.7"/>`;
  const back = `<rect width="360" height="240" fill="url(#g)"/><circle cx="300" cy="40" r="90" fill="#fff" opacity="0.12"/>`;
  const content = drawing(360, 240, gradient(pick(palette, n)) + back + branch + lines.join(""));
  data.media.set(path, { content, mime_type: svgType });
  return path;
}
