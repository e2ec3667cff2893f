import type { RequestError, Result } from "@/common/result";

import { latestOnly } from "./request";

export interface Pages<Q, T> {
  /** Whose answers these are; null before the first question and after the last. */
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
 * The pages of one question at a time. A first page replaces, the others are added; a failed one is asked for again by
 * the next `more`. `load` gets what is held: its length or its last item tells where the next page starts.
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
    // Dropped: the state belongs to another question by now.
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
    /** Does nothing after a failed first page: a list that reports its end at once would ask for ever. */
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
