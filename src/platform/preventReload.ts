const reasons = new Set<object>();

/** Keeps the app from restarting by itself while something is written or sent. Returns a function to end this. */
export function preventReload(): () => void {
  const reason = {};
  reasons.add(reason);
  return () => void reasons.delete(reason);
}

export const isReloadPrevented = (): boolean => reasons.size > 0;
