import type { Download, DownloadReply } from "./download";
import { createStallTimer } from "./stallTimer";

export type { Download, DownloadReply };

/** Fetches into memory; `deleteFile` of the address frees it. */
export function downloadFile(download: Download): Promise<DownloadReply> {
  const { url, headers = {}, timeout, signal, onProgress } = download;
  return new Promise((resolve, reject) => {
    signal?.throwIfAborted();
    const request = new XMLHttpRequest();
    const stall = createStallTimer(timeout, () => request.abort());
    request.open("GET", url);
    request.responseType = "blob";
    for (const [name, value] of Object.entries(headers)) request.setRequestHeader(name, value);
    request.onprogress = ({ loaded, total }) => {
      stall.restart();
      onProgress?.(loaded, total);
    };
    request.onload = () =>
      resolve({
        uri: URL.createObjectURL(request.response as Blob),
        status: request.status,
        headers: parseHeaders(request.getAllResponseHeaders()),
      });
    request.onerror = () => reject(new Error("The download failed"));
    request.onabort = () => reject(new Error("The download was stopped"));
    request.onloadend = stall.stop;
    signal?.addEventListener("abort", () => request.abort());
    request.send();
  });
}

/** Browsers give one "name: value" a line, names in lower case. */
function parseHeaders(text: string): Record<string, string> {
  const lines = text.trim().split("\r\n").filter(Boolean);
  return Object.fromEntries(
    lines.map((line) => {
      const colon = line.indexOf(":");
      return [line.slice(0, colon), line.slice(colon + 1).trim()];
    }),
  );
}
