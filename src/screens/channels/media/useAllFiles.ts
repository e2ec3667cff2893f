import { useState } from "react";

import { getFilesInChannel } from "@/actions/messaging/files/channelFiles";
import type { Result } from "@/common/result";
import type { Id } from "@/records/common";
import { getFileIdsInChannel } from "@/store/files/selectors";
import { useDispatch, useSelector } from "@/store/hooks";
import type { Thunk } from "@/store/types";
import { useLoadMissing } from "@/ui/kit/pages/useLoadMissing";

const PAGE = 10;

/** Loads the page before the oldest file in the store. Resolves to true when it was the last page. */
const loadNextFiles =
  (channelId: Id): Thunk<Promise<Result<boolean>>> =>
  async (dispatch, getState) => {
    const knownIds = getFileIdsInChannel(getState(), channelId);
    const { data, error } = await dispatch(getFilesInChannel(channelId, knownIds?.at(-1) ?? 0, PAGE));
    if (error) return { error };
    const hasNoNewFiles = getFileIdsInChannel(getState(), channelId)?.length === knownIds?.length;
    return { data: data.length < PAGE || hasNoNewFiles };
  };

/** Loads the list of a channel's files to its end, one page after the other, while the screen is open. */
export function useAllFiles(channelId: Id) {
  const dispatch = useDispatch();
  const [isComplete, setComplete] = useState(false);
  const count = useSelector((state) => getFileIdsInChannel(state, channelId)?.length);
  const load = async () => {
    const result = await dispatch(loadNextFiles(channelId));
    if (result.data) setComplete(true);
    return result;
  };
  // Each loaded page changes `count`, which triggers the request for the next page.
  const { status, retry } = useLoadMissing(!isComplete, load, count);
  return { isComplete, hasFailed: status === "failed", retry };
}
