/** Runs `handler` at most once in `delay` ms, as long as the same returned function is used. */
export function preventDoubleTap<A extends unknown[]>(
  handler: (...args: A) => unknown,
  delay = 500,
): (...args: A) => void {
  let blockedUntil = 0;
  return (...args) => {
    // Not Date.now(): a clock set back would block the control.
    const now = performance.now();
    if (now < blockedUntil) return;
    blockedUntil = now + delay;
    handler(...args);
  };
}
