import mime from "mime";

/** Names, types and sizes of files. */

/** Returns what follows the last dot, or the whole name if there is none. */
export const getFileExtension = (name: string) => name.split(".").at(-1)!;

export const getFileName = (path: string) => path.split("/").at(-1)!;

/** Returns the usual extension of a MIME type, or null for an unknown type. */
export const getExtensionFromMime = (type: string | null | undefined) =>
  mime.getExtension(type?.trim().split(/[;\s]/)[0] ?? "") || null;

/** Returns the extension of the file name in a response's "Content-Disposition", if it is a known one. */
export function getExtensionFromContentDisposition(value: string) {
  const extension = /inline;filename="[^"]*\.([a-z]+)";/i.exec(value)?.[1]?.toLowerCase();
  return extension && mime.getType(extension) ? extension : null;
}

/** Encodes a name for the quotes of `filename=""` in a request's "Content-Disposition", and adds its UTF-8 form. */
export function encodeHeaderURIStringToUTF8(name: string) {
  const encoded = encodeURIComponent(name);
  return `${encoded}"; filename*="utf-8''${encoded}`;
}

// --- Kinds ---

const kinds = {
  excel: ["xls", "xlsx"],
  word: ["doc", "docx"],
  pdf: ["pdf"],
  ppt: ["ppt", "pps", "pot", "ppa", "pptx"],
  compress: ["rar", "zip", "Zip", "arj", "gz", "z"],
  sketch: ["sketch"],
};

export type FileKind = keyof typeof kinds | "other";

export function getFileType(extension: string): FileKind {
  const found = Object.entries(kinds).find(([, extensions]) => extensions.includes(extension));
  return found ? (found[0] as FileKind) : "other";
}

export const SUPPORTED_DOCS_FORMAT = [
  "application/json",
  "application/msword",
  "application/pdf",
  "application/rtf",
  "application/vnd.ms-excel",
  "application/vnd.ms-powerpoint",
  "application/vnd.openxmlformats-officedocument.wordprocessingml.document",
  "application/vnd.openxmlformats-officedocument.presentationml.presentation",
  "application/vnd.openxmlformats-officedocument.spreadsheetml.sheet",
  "application/x-x509-ca-cert",
  "application/xml",
  "application/zip",
  "text/csv",
  "text/plain",
];

const videoFormats = [
  "video/avi",
  "video/mpeg",
  "video/mp4",
  "video/x-m4v",
  "video/quicktime",
  "video/3gpp",
  "video/x-matroska",
  "video/webm",
];

/** The service writes `mime_type`, or null for an unknown type; the pickers of the phone write `type`. */
interface TypedFile {
  mime_type?: string | null;
  type?: string;
}

const withoutParameters = (type?: string | null) => type?.split(";")[0] ?? "";

export const isGif = ({ mime_type }: TypedFile) => withoutParameters(mime_type) === "image/gif";
export const isSvg = ({ mime_type }: TypedFile) => withoutParameters(mime_type) === "image/svg+xml";
export const isDocument = ({ mime_type, type }: TypedFile) =>
  SUPPORTED_DOCS_FORMAT.includes(withoutParameters(mime_type || type));
export const isVideo = ({ mime_type, type }: TypedFile) =>
  videoFormats.includes(withoutParameters(mime_type || type));

// --- Sizes, in bytes ---

const units = ["B", "K", "M", "G", "T"];

export function fileSizeFormat(size: number | null | undefined) {
  if (!size) return "";
  const step = Math.min(Math.floor(Math.log2(size) / 10), units.length - 1);
  return (step ? (size / 1024 ** step).toFixed(2) : size) + units[step]!;
}

const DEFAULT_MAX_SIZE = 100 * 1024 * 1024;

/** The largest upload that the service takes, by its settings for clients. */
export const getAllowedServerMaxFileSize = (config: { MaxFileSize?: string }) =>
  parseInt(config.MaxFileSize || `${DEFAULT_MAX_SIZE}`, 10);
