import { useCallback, useMemo, useState } from "react";

import { deleteFile, deleteImages } from "@/actions/messaging/files/channelFiles";
import { saveMedia } from "@/actions/messaging/files/saveFiles";
import { getFileDownloadUrl } from "@/client/files";
import { Colors } from "@/constants/theme";
import { showModalOverCurrentContext, showOperateResult } from "@/navigation/helpers";
import type { Id } from "@/records/common";
import type { FileInfo } from "@/records/messaging";
import { useDispatch } from "@/store/hooks";
import { useGuardedPress } from "@/ui/kit/buttons/useGuardedPress";
import { showSaveResult } from "@/ui/media/showSaveResult";

import { forwardItems } from "../forward/forwardItems";

/** Manages the selection of a channel's images that are forwarded, deleted or saved together. */
export function useImageSelection(channelId: Id, images: readonly FileInfo[]) {
  const dispatch = useDispatch();
  /** The chosen ids, in the order of selection. Null outside the selection mode. */
  const [chosen, setChosen] = useState<readonly number[] | null>(null);
  // Images that others have deleted are left out. With them, forwarding would fail without a visible reason.
  const checked = useMemo(() => {
    const present = new Set(images.map(({ id }) => id));
    return chosen && chosen.filter((id) => present.has(id));
  }, [chosen, images]);
  const [savedBytes, setSavedBytes] = useState<Record<number, [received: number, total: number]> | null>(
    null,
  );
  const ids = checked ?? [];
  const leave = () => setChosen(null);

  const toggle = useCallback((id: number) => {
    setChosen(
      (selected) =>
        selected && (selected.includes(id) ? selected.filter((one) => one !== id) : [...selected, id]),
    );
  }, []);

  const forward = useGuardedPress(async () => {
    if (await dispatch(forwardItems(channelId, ids, "image"))) leave();
  });

  const deleteAll = async () => {
    const deleted: number[] = [];
    let hasFailed = false;
    for (const id of ids) {
      hasFailed = !!(await dispatch(deleteFile(id))).error;
      if (hasFailed) break;
      deleted.push(id);
    }
    dispatch(deleteImages(channelId, deleted));
    if (hasFailed) setChosen(ids.filter((id) => !deleted.includes(id)));
    else leave();
    void showOperateResult(!hasFailed, hasFailed ? "请稍后重试" : "删除成功");
  };
  const askToDelete = useGuardedPress(() =>
    showModalOverCurrentContext("OptionsModal", {
      items: [{ text: "删除", textStyle: { color: Colors.danger }, action: () => void deleteAll() }],
    }),
  );

  const save = useGuardedPress(async () => {
    const files = ids.flatMap((id) => images.find((image) => image.id === id) ?? []);
    if (!files.length) return;
    setSavedBytes({});
    const saving = files.map((file) =>
      saveMedia(file, getFileDownloadUrl(file.id), (received, total) =>
        setSavedBytes((current) => current && { ...current, [file.id]: [received, total] }),
      ),
    );
    await showSaveResult(Promise.all(saving));
    setSavedBytes(null);
    leave();
  });

  const parts = Object.values(savedBytes ?? {});
  const total = parts.reduce((sum, [, size]) => sum + Math.max(0, size), 0);
  const received = parts.reduce((sum, [size]) => sum + size, 0);
  return {
    checked,
    toggle,
    toggleMode: () => setChosen(chosen ? null : []),
    forward,
    askToDelete,
    save,
    /** From 0 to 1 while pictures are being saved. */
    progress: savedBytes ? (total ? Math.min(1, received / total) : 0) : null,
  };
}
