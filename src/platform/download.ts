import { createDownloadResumable } from "expo-file-system/legacy";

import { getCookieHeader } from "./cookies";
import { deleteFile } from "./files";
import { createStallTimer } from "./stallTimer";

export interface Download {
  url: string;
  headers?: Record<string, string>;
  /** Address of the local file, whose folder must exist. An existing file is replaced. */
  target: string;
  /** Longest time without new data, in ms. */
  timeout: number;
  signal?: AbortSignal;
  /** Bytes received and bytes expected; the latter is 0 or less when the service does not tell. */
  onProgress?(received: number, expected: number): void;
}

export interface DownloadReply {
  /** Where the file is: the target, or in the browser an address in memory. */
  uri: string;
  status: number;
  /** By name in lower case. */
  headers: Record<string, string | undefined>;
}

/** Downloads into a file. Resolves for every response, whatever its status. When it fails, no file is left. */
export async function downloadFile(download: Download): Promise<DownloadReply> {
  const { url, headers, target, timeout, signal, onProgress } = download;
  const cookie = await getCookieHeader(url);
  signal?.throwIfAborted();

  const task = createDownloadResumable(
    url,
    target,
    { headers: { ...(cookie && { Cookie: cookie }), ...headers } },
    ({ totalBytesWritten, totalBytesExpectedToWrite }) => {
      stallTimer.restart();
      onProgress?.(totalBytesWritten, totalBytesExpectedToWrite);
    },
  );
  const cancel = () => void task.cancelAsync();
  const stallTimer = createStallTimer(timeout, (wasSuspended) => {
    // iPhones continue a download while the app is suspended, but report its progress only after the return.
    if (wasSuspended) stallTimer.restart();
    else cancel();
  });
  signal?.addEventListener("abort", cancel);
  try {
    const reply = await task.downloadAsync();
    if (!reply) throw new Error("The download was stopped");
    const lowerCase = Object.entries(reply.headers).map(([name, value]) => [name.toLowerCase(), value]);
    return { uri: reply.uri, status: reply.status, headers: Object.fromEntries(lowerCase) };
  } catch (error) {
    await deleteFile(target);
    throw error;
  } finally {
    stallTimer.stop();
    signal?.removeEventListener("abort", cancel);
  }
}
