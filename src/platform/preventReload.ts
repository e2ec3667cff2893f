const reasons = new Set<object>();

/** Until the result is called, the app does not start anew by itself: something is being written or sent. */
export function preventReload(): () => void {
  const reason = {};
  reasons.add(reason);
  return () => void reasons.delete(reason);
}

export const isReloadPrevented = (): boolean => reasons.size > 0;
