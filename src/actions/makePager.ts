import type { RequestError, Result } from "@/common/result";

import { latestOnly } from "./request";

export interface PagerState<Q, T> {
  /** The question that these pages answer; null before the first `ask` and after `stop`. */
  question: Q | null;
  /** Null until the first page has come. */
  items: readonly T[] | null;
  hasMore: boolean;
  isLoading: boolean;
  error: RequestError | null;
}

export const EMPTY_PAGER = {
  question: null,
  items: null,
  hasMore: true,
  isLoading: false,
  error: null,
} as const;

/**
 * Loads the pages of one question at a time. `loadMore` appends the next page, or requests it again if it failed.
 * `load` receives the items loaded so far: their number or the last one tells where the next page starts.
 */
export function makePager<Q, T>(
  load: (question: Q, loadedItems: readonly T[]) => Promise<Result<T[]>>,
  onChange: (pages: PagerState<Q, T>) => void,
  size = 20,
) {
  const latest = latestOnly();
  let pagerState: PagerState<Q, T> = EMPTY_PAGER;
  /** Whether the items should be refreshed. Stays true if the refresh fails, or if the user loads another page. */
  let isOld = false;
  const update = (part: Partial<PagerState<Q, T>>) => onChange((pagerState = { ...pagerState, ...part }));

  async function loadPage(question: Q, previousItems: readonly T[]) {
    update({ isLoading: true });
    const result = await latest(load(question, previousItems));
    // The response is outdated: the state belongs to another question by now.
    if (!result) return;
    if (result.error?.isOutdated) return void loadPage(question, []);
    if (result.error) return update({ isLoading: false, error: result.error });
    const { data } = result;
    update({
      items: [...previousItems, ...data],
      hasMore: data.length >= size,
      isLoading: false,
      error: null,
    });
    if (isOld) void refresh();
  }

  /**
   * Loads the same pages again, or the first one if it has failed. The old items stay until all new ones have come, and
   * also if that fails.
   */
  async function refresh() {
    const { question, items, hasMore: hadMore, isLoading, error } = pagerState;
    if (question === null || (!items && !error)) return;
    isOld = true;
    if (isLoading) return;
    // A list component reports its end only once for each length, so a list that was complete, or whose next page had
    // failed, must not get stuck at the same length.
    const count = (items?.length ?? 0) + (hadMore && !error ? 0 : 1);
    const newItems: T[] = [];
    let hasMore;
    do {
      const page = await latest(load(question, newItems));
      if (!page?.data) return;
      newItems.push(...page.data);
      hasMore = page.data.length >= size;
    } while (hasMore && newItems.length < count);
    isOld = false;
    update({ items: newItems, hasMore, error: null });
  }

  return {
    refresh,
    /** Repeats a refresh that has failed. */
    retryRefresh() {
      if (isOld) void refresh();
    },
    ask(question: Q) {
      isOld = false;
      pagerState = { ...EMPTY_PAGER, question };
      void loadPage(question, []);
    },
    /** Does nothing after a failed first page: an empty list reports its end immediately, so it would retry forever. */
    loadMore() {
      const { question, items, hasMore, isLoading } = pagerState;
      if (question !== null && items && hasMore && !isLoading) void loadPage(question, items);
    },
    stop() {
      latest.cancel();
      update(EMPTY_PAGER);
    },
  };
}
