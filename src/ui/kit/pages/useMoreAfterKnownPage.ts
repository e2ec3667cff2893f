import { useEffect, useRef } from "react";

import type { PagesView } from "./PagedList";

/**
 * Requests the next page after one that has added no row: lists report their end only once for each length, so such a
 * page would be the last one. It stops if most items are known, because the service may repeat its pages without end.
 * Pass `rowCount` if the list doesn't show all items.
 */
export function useMoreAfterKnownPage(
  { items, more }: PagesView<unknown>,
  uniqueCount: number,
  rowCount = uniqueCount,
) {
  const loadedCount = items?.length ?? 0;
  const lastRowCount = useRef(0);
  useEffect(() => {
    if (rowCount && rowCount === lastRowCount.current && loadedCount <= 2 * uniqueCount) more();
    lastRowCount.current = rowCount;
    // eslint-disable-next-line react-hooks/exhaustive-deps -- runs once for each page
  }, [loadedCount]);
}
