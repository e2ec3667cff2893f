import { getFileDownloadUrl } from "@/client/files";
import { safeFileName } from "@/common/safeFileName";
import { showOperateResult } from "@/navigation/helpers";
import { DOCUMENTS_PATH, makeFolder, statFile } from "@/platform/files";
import { saveToDownloads } from "@/platform/savedFiles";
import type { FileInfo } from "@/records/messaging";
import type { Thunk } from "@/store/types";
import { addDownloadTask, deleteDownloadTask } from "@/store/views/actions";

import { getLocalFilePathFromFile } from "./cache";
import { fetchFile } from "./fetchFile";
import { ensureSavePermission } from "./saveFiles";

interface Options {
  file: FileInfo;
  /** Whether the file is also copied to the folder where the user finds downloads. */
  toDownloadPath?: boolean;
  progressCallback?: (fraction: number) => void;
}

interface Downloaded {
  success: true;
  /** Null when the system itself shows where the file was saved. */
  path: string | null;
}

interface RunningDownload {
  stopper: AbortController;
  done: Promise<void>;
}

const runningDownloads = new Map<number, RunningDownload>();

function fail(reason: string, userMessage?: string): never {
  if (userMessage) void showOperateResult(false, userMessage);
  throw new Error(reason);
}

/** Limits progress reports to two per second and to two decimals, because each one renders a panel again. */
function throttle(report: (fraction: number) => void) {
  let last = 0;
  return (received: number, expected: number) => {
    if (expected <= 0 || Date.now() - last < 500) return;
    last = Date.now();
    report(Math.round((received / expected) * 100) / 100);
  };
}

const fetchDocument =
  (
    file: FileInfo,
    target: string,
    { signal }: AbortController,
    progressCallback?: Options["progressCallback"],
  ): Thunk<Promise<void>> =>
  async (dispatch) => {
    const { id } = file;
    const reportProgress = (progress: number) =>
      dispatch(addDownloadTask(id, { cacheLocation: target, progress }));
    reportProgress(0);
    try {
      await fetchFile({
        url: getFileDownloadUrl(id),
        target,
        isPage: /html/i.test(`${file.mime_type} ${file.name}`),
        signal,
        onProgress: throttle((fraction) => {
          reportProgress(fraction);
          progressCallback?.(fraction);
        }),
      });
    } catch {
      fail("Fetch failed", signal.aborted ? undefined : "请检查网络，稍后重试");
    } finally {
      runningDownloads.delete(id);
      dispatch(deleteDownloadTask(id));
    }
  };

/** Returns the local copy of a file, which is downloaded only once: calls during the download wait for it. */
export const loadDocument =
  (file: FileInfo, progressCallback?: Options["progressCallback"]): Thunk<Promise<string>> =>
  async (dispatch) => {
    const path = getLocalFilePathFromFile(DOCUMENTS_PATH, file);
    await makeFolder(DOCUMENTS_PATH).catch(() => fail("Dir not existed", "请稍后重试"));
    const stored = await statFile(path);
    if (stored && stored.size === file.size) return path;
    let download = runningDownloads.get(file.id);
    if (!download) {
      const stopper = new AbortController();
      download = { stopper, done: dispatch(fetchDocument(file, path, stopper, progressCallback)) };
      runningDownloads.set(file.id, download);
    }
    await download.done;
    return path;
  };

/** Downloads stored files for other apps, and shows errors to the user. */
export const FileDownloader = {
  isDownloading: (fileId: number) => runningDownloads.has(fileId),
  abort: (fileId: number) => runningDownloads.get(fileId)?.stopper.abort(),

  cache:
    ({ file, toDownloadPath = false, progressCallback }: Options): Thunk<Promise<Downloaded>> =>
    async (dispatch) => {
      await ensureSavePermission("file");
      const path = await dispatch(loadDocument(file, progressCallback));
      if (!toDownloadPath) return { success: true, path };
      const copy = saveToDownloads(path, safeFileName(file.name, file.id), file.mime_type);
      return { success: true, path: await copy.catch(() => fail("Copy failed", "请稍后重试")) };
    },
};
