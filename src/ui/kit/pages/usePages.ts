import { useEffect, useState } from "react";

import { makePager, EMPTY_PAGER, type PagerState } from "@/actions/makePager";
import type { Result } from "@/common/result";

import type { PagesView } from "./PagedList";
import { useReconnected } from "./useReconnected";

/**
 * Loads the pages that answer `question` and keeps them in the component. When `question` changes (by identity),
 * loading starts over after `wait` ms; null loads nothing. A change or an unmount drops the pending request.
 *
 *     const staffs = usePages(term || null, loadStaffPage, 300);
 *
 * `load` and `size`, the length of a full page, are taken from the first render.
 */
export function usePages<Q, T>(
  question: Q | null,
  load: (question: Q, loadedItems: readonly T[]) => Promise<Result<T[]>>,
  wait = 0,
  size?: number,
): PagesView<T> & PagerState<Q, T> & { refresh: () => unknown } {
  const [state, setState] = useState<PagerState<Q, T>>(EMPTY_PAGER);
  const [pages] = useState(() => makePager(load, setState, size));
  useEffect(() => {
    if (question === null) return;
    const timer = setTimeout(() => pages.ask(question), wait);
    return () => {
      clearTimeout(timer);
      pages.stop();
    };
  }, [question, wait, pages]);

  // The results of the previous question are hidden in the same render.
  const current: PagerState<Q, T> = state.question === question ? state : EMPTY_PAGER;
  const { items, error, isLoading } = current;
  const retry = () => {
    if (items) pages.loadMore();
    else if (question !== null) pages.ask(question);
  };
  useReconnected(() => {
    if (error) retry();
    else pages.retryRefresh();
  });
  const hasFailed = !!error && !isLoading;
  return {
    ...current,
    hasFailed,
    isStuck: hasFailed && !!items,
    more: pages.loadMore,
    retry,
    refresh: pages.refresh,
  };
}
