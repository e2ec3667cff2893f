import { useEffect, useState } from "react";

import type { Result } from "@/common/result";

import type { PagesView } from "./PagedList";
import { useLoad } from "./useLoad";

const PAGE_SIZE = 20;

/**
 * The pages of a list that the store keeps. Where the store does not know the end, an empty page is the end.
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

  // The list itself asks for more only when it is scrolled, which a short one cannot be.
  const isShort = !hasEnded && count < PAGE_SIZE;
  useEffect(() => {
    if (isShort) loader.start();
  }, [isShort, count, loader]);

  // A first page shows when all that its request loads is there.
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
