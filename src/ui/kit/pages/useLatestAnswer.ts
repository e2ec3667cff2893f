import type { Result } from "@/common/result";

import { usePages } from "./usePages";

/** Like `usePages`, but for a question with a single answer instead of pages. */
export function useLatestAnswer<Q, T>(question: Q | null, load: (question: Q) => Promise<Result<T>>) {
  const { items, hasFailed, retry, refresh } = usePages<Q, T>(
    question,
    async (asked) => {
      const result = await load(asked);
      return result.error ? result : { data: [result.data] };
    },
    0,
    Infinity,
  );
  return { value: items?.[0], hasFailed, retry, refresh };
}
