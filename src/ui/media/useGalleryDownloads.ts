import { useState } from "react";

import { saveMedia } from "@/actions/messaging/files/saveFiles";
import { getFileUrl } from "@/client/files";
import { isSvg } from "@/common/files";
import type { FileInfo } from "@/records/messaging";

import { showSaveResult } from "./showSaveResult";

/** Saves files from the gallery, and returns the progress of each running download, from 0 to 1. */
export function useGalleryDownloads() {
  const [downloads, setDownloads] = useState<Record<number, number | undefined>>({});

  const save = async (file: FileInfo) => {
    const { id } = file;
    const setProgress = (progress?: number) => setDownloads((previous) => ({ ...previous, [id]: progress }));
    const onProgress = (received: number, total: number) => setProgress(total > 0 ? received / total : 0);
    setProgress(isSvg(file) ? 1 : 0);
    await showSaveResult(saveMedia(file, getFileUrl(id), onProgress), isSvg(file) ? "已下载文件" : undefined);
    setProgress();
  };
  return { downloads, save };
}
