import { useCallback, useState } from "react";

import { preventDoubleTap } from "@/common/preventDoubleTap";

/** `preventDoubleTap` for a component: one guard from mount to unmount, always the handler of the last render. */
export function useGuardedPress<A extends unknown[]>(
  handler: ((...args: A) => unknown) | undefined,
  delay?: number,
): (...args: A) => void {
  const [guard] = useState(() => preventDoubleTap((run: () => unknown) => run(), delay));
  return useCallback((...args: A) => guard(() => handler?.(...args)), [guard, handler]);
}
