import { useState } from "react";

import { preventDoubleTap } from "@/common/preventDoubleTap";
import { useStableCallback } from "@/common/useStableCallback";

/** `preventDoubleTap` for a component: one function from mount to unmount, which calls the handler of the last render. */
export function useGuardedPress<A extends unknown[]>(
  handler: ((...args: A) => unknown) | undefined,
  delay?: number,
): (...args: A) => void {
  const latest = useStableCallback((...args: A) => handler?.(...args));
  const [press] = useState(() => preventDoubleTap(latest, delay));
  return press;
}
