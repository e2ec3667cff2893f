import { useEffect, useState } from "react";

import { makePager, NO_PAGES, type Pages } from "@/actions/makePager";
import type { Result } from "@/common/result";

import type { PagesView } from "./PagedList";
import { useReconnected } from "./useReconnected";

/**
 * The pages that answer `question`, kept by the screen. Another question (by identity) starts over `wait` ms later, null
 * asks nothing; a waiting or running request ends with its question and with the screen.
 *
 *     const staffs = usePages(term || null, loadStaffPage, 300);
 *
 * `load` and `size`, the length of a full page, are those of the first drawing.
 */
export function usePages<Q, T>(
  question: Q | null,
  load: (question: Q, held: readonly T[]) => Promise<Result<T[]>>,
  wait = 0,
  size?: number,
): PagesView<T> & Pages<Q, T> {
  const [shown, show] = useState<Pages<Q, T>>(NO_PAGES);
  const [pages] = useState(() => makePager(load, show, size));
  useEffect(() => {
    if (question === null) return;
    const timer = setTimeout(() => pages.ask(question), wait);
    return () => {
      clearTimeout(timer);
      pages.stop();
    };
  }, [question, wait, pages]);

  // What the question before has found is gone with the same drawing.
  const now: Pages<Q, T> = shown.question === question ? shown : NO_PAGES;
  const { items, error, isLoading } = now;
  const retry = () => {
    if (items) pages.more();
    else if (question !== null) pages.ask(question);
  };
  useReconnected(() => {
    if (error) retry();
  });
  const hasFailed = !!error && !isLoading;
  return { ...now, hasFailed, isStuck: hasFailed && !!items, more: pages.more, retry };
}
