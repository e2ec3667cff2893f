import { useState } from "react";

import { debounce } from "@/common/debounce";
import { useStableCallback } from "@/common/useStableCallback";

/** Returns a debounced press handler: several quick taps call `handler` once, with the state after the last tap. */
export function useDebouncedPress(handler: () => unknown): () => void {
  const stableHandler = useStableCallback(handler);
  const [debounced] = useState(() => debounce(stableHandler));
  return debounced;
}
