import type { Result } from "@/common/result";

import { usePages } from "./usePages";

/** The one answer to a question that changes, under the rules of `usePages`. */
export function useLatestAnswer<Q, T>(question: Q | null, load: (question: Q) => Promise<Result<T>>) {
  const { items, hasFailed, retry } = usePages<Q, T>(
    question,
    async (asked) => {
      const result = await load(asked);
      return result.error ? result : { data: [result.data] };
    },
    0,
    Infinity,
  );
  return { value: items?.[0], hasFailed, retry };
}
