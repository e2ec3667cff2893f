import { useEffect, useState } from "react";

import type { Result } from "@/common/result";

import type { PagesView } from "./PagedList";
import { useLoad } from "./useLoad";

const PAGE_SIZE = 20;

/**
 * Loads the pages of a list that is kept in the store. Without `isComplete`, an empty page marks the end of the list.
 *
 *     const pages = useStoredPages(reportIds, () => dispatch(loadNextReports(channelId)));
 */
export function useStoredPages<T>(
  items: readonly T[] | null | undefined,
  loadNext: () => Promise<Result<unknown>>,
  isComplete?: boolean,
): PagesView<T> {
  const [wasPageEmpty, setPageEmpty] = useState(false);
  const hasEnded = isComplete ?? wasPageEmpty;
  const { status, loader, retry } = useLoad(async () => {
    const result = await loadNext();
    setPageEmpty(Array.isArray(result.data) && !result.data.length);
    return result;
  });
  const count = items?.length ?? 0;
  const isMissing = !count && !hasEnded;
  const [wasMissing] = useState(isMissing);

  // A list requests more pages only when it is scrolled, which a short list cannot be.
  const isShort = !hasEnded && count < PAGE_SIZE;
  useEffect(() => {
    if (isShort) loader.start();
  }, [isShort, count, loader]);

  // The first page is shown only when its request has finished, because that may load further data for the page.
  const isWaiting = isMissing || (wasMissing && status === "waiting");
  return {
    items: isWaiting ? null : (items ?? []),
    hasFailed: status === "failed",
    more: () => {
      if (!hasEnded) loader.start();
    },
    retry,
  };
}
