import { useState } from "react";

import { preventDoubleTap } from "@/common/preventDoubleTap";
import { useStableCallback } from "@/common/useStableCallback";

/** `preventDoubleTap` as a hook: the returned function never changes and calls the handler of the latest render. */
export function useGuardedPress<A extends unknown[]>(
  handler: ((...args: A) => unknown) | undefined,
  delay?: number,
): (...args: A) => void {
  const latest = useStableCallback((...args: A) => handler?.(...args));
  const [press] = useState(() => preventDoubleTap(latest, delay));
  return press;
}
