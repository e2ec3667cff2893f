import { useState } from "react";

import { debounce } from "@/common/debounce";
import { useStableCallback } from "@/common/useStableCallback";

/** Several quick taps are one; it acts when they have ended, by what the page holds then. */
export function useDebouncedPress(handler: () => unknown): () => void {
  const act = useStableCallback(handler);
  const [later] = useState(() => debounce(act));
  return later;
}
