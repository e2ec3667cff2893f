import { useState } from "react";

import { downloadFastImage, downloadSvg, downloadVideo } from "@/actions/messaging/files/saveFiles";
import { getFileUrl } from "@/client/files";
import { isSvg, isVideo } from "@/common/files";
import type { FileInfo } from "@/records/messaging";

import { tellIfSaved } from "./tellIfSaved";

/** Saves what the gallery shows, and tells how far each file is, from 0 to 1. */
export function useGalleryDownloads() {
  const [downloads, setDownloads] = useState<Record<number, number | undefined>>({});

  const save = async (file: FileInfo) => {
    const { id, name: fileName } = file;
    const tell = (progress?: number) => setDownloads((held) => ({ ...held, [id]: progress }));
    const wanted = { uri: getFileUrl(id), fileName };
    const follow = (received: number, total: number) => tell(total > 0 ? received / total : 0);
    tell(isSvg(file) ? 1 : 0);
    if (isSvg(file)) await tellIfSaved(downloadSvg(wanted), "已下载文件");
    else await tellIfSaved(isVideo(file) ? downloadVideo(wanted, follow) : downloadFastImage(wanted, follow));
    tell();
  };
  return { downloads, save };
}
