import { useEffect, useState } from "react";

import type { Result } from "@/common/result";

import type { PagesView } from "./PagedList";
import { useLoad } from "./useLoad";

const PAGE_SIZE = 20;

/**
 * Loads the pages of a list that is kept in the store. Without `isComplete`, an empty page marks the end of the list.
 * Pass `fillingCount`, the number of items that fill the window, if the list is given the height of its rows: it would
 * request no second page in a high window, in which the first one cannot be scrolled.
 *
 *     const pages = useStoredPages(reportIds, () => dispatch(loadNextReports(channelId)));
 */
export function useStoredPages<T>(
  items: readonly T[] | null | undefined,
  loadNext: () => Promise<Result<unknown>>,
  isComplete?: boolean,
  fillingCount = 0,
): PagesView<T> {
  const [lastPage, setLastPage] = useState<unknown>();
  const hasEnded = isComplete ?? (Array.isArray(lastPage) && !lastPage.length);
  const { status, loader, retry } = useLoad(async () => {
    const result = await loadNext();
    if (!result.error) setLastPage(result.data);
    return result;
  });
  const count = items?.length ?? 0;
  const isMissing = !count && !hasEnded;
  const [wasMissing] = useState(isMissing);

  // A list requests more pages only when it is scrolled, which a short list cannot be.
  const isShort = !hasEnded && count < Math.max(PAGE_SIZE, fillingCount);
  // An event can remove the list while its first page loads. Then nothing but this page tells that it is missing again.
  const lostPage = items ? undefined : lastPage;
  useEffect(() => {
    if (isShort) loader.start();
  }, [isShort, count, lostPage, loader]);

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
