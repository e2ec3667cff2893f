import type { DocumentType } from "@/platform/documentView";
import type { FileInfo } from "@/records/messaging";

/** How a document is shown: as a web page, or as a local file of a type that the device can display. */
export type Viewer = { kind: "page"; uri: string } | { kind: "document"; type: DocumentType };

const iosPageExtensions = ["pdf", "doc", "docx", "xls", "xlsx", "pptx", "ppt"];
/**
 * The extensions that each system shows as plain text. If the files were opened as pages, browsers would run code that
 * others have written, and iPhones would read Chinese characters as Latin ones.
 */
const textExtensions: Record<string, string[] | undefined> = {
  ios: ["txt", "js", "css", "md"],
  web: ["txt", "md", "csv", "js", "css", "html", "json", "xml", "log"],
};
const previewedExtensions = ["pdf", "docx", "doc", "pptx", "ppt", "xlsx", "xls", "csv"];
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

interface Settings {
  os: string;
  fileUrl: string;
  /** The address of the service's own preview pages. */
  FileURL?: string;
  EnableFileCors?: string;
}

export function chooseViewer(
  { extension, mime_type }: Pick<FileInfo, "extension" | "mime_type">,
  { os, fileUrl, FileURL, EnableFileCors }: Settings,
): Viewer | null {
  if (os === "ios" && iosPageExtensions.includes(extension)) return { kind: "page", uri: fileUrl };
  if (os !== "ios" && extension === "pdf") return { kind: "document", type: "application/pdf" };
  if (textExtensions[os]?.includes(extension)) return { kind: "document", type: "text/plain" };
  if (!FileURL || !(previewedTypes.includes(mime_type) || previewedExtensions.includes(extension)))
    return null;
  const page = `${FileURL.replace(/\/$/, "")}/preview.html`;
  const credentials = EnableFileCors && EnableFileCors !== "false" ? "&withCredentials=true" : "";
  const query = `url=${encodeURIComponent(fileUrl)}&ext=${encodeURIComponent(extension)}${credentials}`;
  return { kind: "page", uri: `${page}?${query}` };
}
