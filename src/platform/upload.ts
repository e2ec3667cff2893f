import { appendFile, type LocalFile } from "./filePart";
import { preventReload } from "./preventReload";
import { createStallTimer } from "./stallTimer";

export type { LocalFile };

export interface Upload {
  url: string;
  /** Must not contain "Content-Type": the system adds it with the form's boundary. */
  headers?: Record<string, string>;
  /** Text fields of the form, which are sent before the file. */
  fields?: Record<string, string>;
  file: LocalFile;
  /** Name of the part that holds the file. */
  part?: string;
  /** Longest time without progress, in ms: a large file may take long on a slow line. */
  timeout: number;
  signal?: AbortSignal;
  /** From 0 to 1. */
  onProgress?(fraction: number): void;
}

export interface UploadReply {
  status: number;
  body: string;
}

/** Uploads a form with a local file. Resolves for every response, whatever its status, and fails without one. */
export async function uploadFile(upload: Upload): Promise<UploadReply> {
  const { url, headers = {}, fields = {}, file, part = "file", timeout, signal, onProgress } = upload;
  const form = new FormData();
  for (const [name, value] of Object.entries(fields)) form.append(name, value);
  await appendFile(form, part, file);
  signal?.throwIfAborted();

  return new Promise((resolve, reject) => {
    const request = new XMLHttpRequest();
    const fail = (reason: string) => () => reject(new Error(`The upload ${reason}`));
    request.open("POST", url);
    request.withCredentials = true;
    for (const [name, value] of Object.entries(headers)) request.setRequestHeader(name, value);
    request.onload = () => resolve({ status: request.status, body: request.responseText });
    request.onerror = fail("failed");
    request.ontimeout = fail("took too long");
    request.onabort = fail("was stopped");
    const stallTimer = createStallTimer(timeout, () => request.abort());
    const allowReload = preventReload();
    request.onloadend = () => {
      stallTimer.stop();
      allowReload();
    };
    request.upload.onprogress = ({ loaded, total }) => {
      stallTimer.restart();
      onProgress?.(total > 0 ? loaded / total : 0);
    };
    signal?.addEventListener("abort", () => request.abort());
    request.send(form);
  });
}
