import { useEffect } from "react";

import type { Result } from "@/common/result";
import { alert } from "@/navigation/alert";
import { usePages } from "@/ui/kit/pages/usePages";

/** Loads industries that arrive in a single response, and alerts the user if the request fails. */
export function useIndustries<T>(
  query: string | null,
  load: (query: string) => Promise<Result<T[]>>,
  wait?: number,
) {
  const pages = usePages(query, load, wait, Infinity);
  const { hasFailed } = pages;
  useEffect(() => {
    if (hasFailed) alert("行业数据请求失败", "", [{ text: "确认" }]);
  }, [hasFailed]);
  return pages;
}
