import { useEffect, useState } from "react";

import { getFilesInChannel } from "@/actions/messaging/files/channelFiles";
import type { Id } from "@/records/common";
import { getFileIdsInChannel } from "@/store/files/selectors";
import { useDispatch, useSelector } from "@/store/hooks";
import type { Thunk } from "@/store/types";
import { useLoad } from "@/ui/kit/pages/useLoad";

const PAGE = 10;

/** The page before the oldest file that the list holds; true when it was the last one. */
const loadNextFiles =
  (
    channelId: Id,
  ): Thunk<Promise<{ data: boolean; error?: undefined } | { error: Error; data?: undefined }>> =>
  async (dispatch, getState) => {
    const held = getFileIdsInChannel(getState(), channelId);
    const { data, error } = await dispatch(getFilesInChannel(channelId, held?.at(-1) ?? 0, PAGE));
    if (error) return { error };
    const bringsNothing = getFileIdsInChannel(getState(), channelId)?.length === held?.length;
    return { data: data.length < PAGE || bringsNothing };
  };

/** Loads the list of a channel's files to its end, one page after the other, while the screen is open. */
export function useAllFiles(channelId: Id) {
  const dispatch = useDispatch();
  const [isComplete, setComplete] = useState(false);
  const { status, loader, retry } = useLoad(async () => {
    const result = await dispatch(loadNextFiles(channelId));
    if (result.data) setComplete(true);
    return result;
  });
  const count = useSelector((state) => getFileIdsInChannel(state, channelId)?.length);
  useEffect(() => {
    // Asked for during a request, the loader goes on when that has ended.
    if (!isComplete) loader.start();
  }, [isComplete, count, loader]);
  return { isComplete, hasFailed: status === "failed", retry };
}
