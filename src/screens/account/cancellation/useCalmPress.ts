import { useEffect, useRef, useState } from "react";

import { debounce } from "@/common/debounce";

/** Several quick taps are one; it acts when they have ended, by what the page holds then. */
export function useCalmPress(handler: () => unknown): () => void {
  const latest = useRef(handler);
  useEffect(() => void (latest.current = handler));
  const [later] = useState(() => debounce((run: typeof latest) => run.current()));
  return () => later(latest);
}
