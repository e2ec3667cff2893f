import type { FileInfo } from "@/records/messaging";

/** How a document is shown: a page by its address, or the file itself as one of a type that the device can draw. */
export type Viewer = { kind: "page"; uri: string } | { kind: "document"; type: string };

const iosPages = ["pdf", "txt", "js", "css", "md", "doc", "docx", "xls", "xlsx", "pptx", "ppt"];
const texts = ["txt", "md", "csv", "js", "css", "html", "json", "xml", "log"];
const previewed = ["pdf", "docx", "doc", "pptx", "ppt", "xlsx", "xls", "csv"];
const office = "application/vnd.openxmlformats-officedocument";
const previewedTypes = [
  "application/msword",
  `${office}.wordprocessingml.document`,
  "application/pdf",
  "application/vnd.ms-powerpoint",
  `${office}.presentationml.presentation`,
  "application/vnd.ms-excel",
  `${office}.spreadsheetml.sheet`,
  "text/css",
  "text/csv",
  "text/html",
  "text/javascript",
  "text/plain",
  "text/xml",
];

const PDF = "application/pdf";
/** In a browser a page of another person would be a page of ours. */
const PLAIN = "text/plain;charset=utf-8";

interface Settings {
  os: string;
  fileUrl: string;
  /** Address of the service's own preview pages. */
  FileURL?: string;
  EnableFileCors?: string;
}

export function chooseViewer(
  { extension, mime_type }: Pick<FileInfo, "extension" | "mime_type">,
  { os, fileUrl, FileURL, EnableFileCors }: Settings,
): Viewer | null {
  if (os === "ios" && iosPages.includes(extension)) return { kind: "page", uri: fileUrl };
  if (os !== "ios" && extension === "pdf") return { kind: "document", type: PDF };
  if (os === "web" && texts.includes(extension)) return { kind: "document", type: PLAIN };
  if (!FileURL || !(previewedTypes.includes(mime_type) || previewed.includes(extension))) return null;
  const page = `${FileURL.replace(/\/$/, "")}/preview.html`;
  const credentials = EnableFileCors && EnableFileCors !== "false" ? "&withCredentials=true" : "";
  const query = `url=${encodeURIComponent(fileUrl)}&ext=${encodeURIComponent(extension)}${credentials}`;
  return { kind: "page", uri: `${page}?${query}` };
}
