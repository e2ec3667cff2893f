import type { RequestError, Result } from "@/common/result";

import { latestOnly } from "./request";

export interface Pages<Q, T> {
  /** The question that these pages answer; null before the first `ask` and after `stop`. */
  question: Q | null;
  /** Null until the first page has come. */
  items: readonly T[] | null;
  hasMore: boolean;
  isLoading: boolean;
  error: RequestError | null;
}

export const NO_PAGES = {
  question: null,
  items: null,
  hasMore: true,
  isLoading: false,
  error: null,
} as const;

/**
 * Loads the pages of one question at a time. `more` appends the next page, or requests it again if it failed. `load`
 * receives the items loaded so far: their number or the last one tells where the next page starts.
 */
export function makePager<Q, T>(
  load: (question: Q, held: readonly T[]) => Promise<Result<T[]>>,
  show: (pages: Pages<Q, T>) => void,
  size = 20,
) {
  const latest = latestOnly();
  let pages: Pages<Q, T> = NO_PAGES;
  const change = (part: Partial<Pages<Q, T>>) => show((pages = { ...pages, ...part }));

  async function loadPage(question: Q, held: readonly T[]) {
    change({ isLoading: true });
    const result = await latest(load(question, held));
    // The response is outdated: the state belongs to another question by now.
    if (!result) return;
    if (result.error?.isOutdated) return void loadPage(question, []);
    if (result.error) return change({ isLoading: false, error: result.error });
    const { data } = result;
    change({ items: [...held, ...data], hasMore: data.length >= size, isLoading: false, error: null });
  }

  return {
    ask(question: Q) {
      pages = { ...NO_PAGES, question };
      void loadPage(question, []);
    },
    /** Does nothing after a failed first page: an empty list reports its end immediately, so it would retry forever. */
    more() {
      const { question, items, hasMore, isLoading } = pages;
      if (question !== null && items && hasMore && !isLoading) void loadPage(question, items);
    },
    stop() {
      latest.drop();
      change(NO_PAGES);
    },
  };
}
