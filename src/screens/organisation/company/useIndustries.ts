import { useEffect } from "react";

import type { Result } from "@/common/result";
import { alert } from "@/navigation/alert";
import { usePages } from "@/ui/kit/pages/usePages";

/** Industries that come in one answer; the user is told when none does. */
export function useIndustries<T>(
  question: string | null,
  load: (question: string) => Promise<Result<T[]>>,
  wait?: number,
) {
  const pages = usePages(question, load, wait, Infinity);
  const { hasFailed } = pages;
  useEffect(() => {
    if (hasFailed) alert("行业数据请求失败", "", [{ text: "确认" }]);
  }, [hasFailed]);
  return pages;
}
