import { useEffect, useRef, useState } from "react";

import { downloadFastImage, downloadSvg, downloadVideo } from "@/actions/messaging/files/saveFiles";
import { getFileUrl } from "@/client/files";
import { isSvg, isVideo } from "@/common/files";
import { showOperateResult } from "@/navigation/helpers";
import type { FileInfo } from "@/records/messaging";

/** Saves what the gallery shows, and tells how far each file is, from 0 to 1. */
export function useGalleryDownloads() {
  const [downloads, setDownloads] = useState<Record<number, number | undefined>>({});
  const isOpen = useRef(true);
  useEffect(() => {
    isOpen.current = true;
    return () => void (isOpen.current = false);
  }, []);

  const save = async (file: FileInfo) => {
    const { id, name: fileName } = file;
    const tell = (progress?: number) => {
      if (isOpen.current) setDownloads((held) => ({ ...held, [id]: progress }));
    };
    const wanted = { uri: getFileUrl(id), fileName };
    const follow = (received: number, total: number) => tell(total > 0 ? received / total : 0);
    tell(isSvg(file) ? 1 : 0);
    const isSaved = await (
      isSvg(file)
        ? downloadSvg(wanted)
        : isVideo(file)
          ? downloadVideo(wanted, follow)
          : downloadFastImage(wanted, follow)
    ).then(
      () => true,
      () => false,
    );
    tell();
    void showOperateResult(isSaved, isSaved ? (isSvg(file) ? "已下载文件" : "已保存到相册") : "请稍后重试");
  };
  return { downloads, save };
}
