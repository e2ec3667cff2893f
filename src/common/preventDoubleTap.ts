/** Runs `handler` at most once in `delay` ms, as long as the same returned function is used. */
export function preventDoubleTap<A extends unknown[]>(
  handler: (...args: A) => unknown,
  delay = 500,
): (...args: A) => void {
  let openAt = 0;
  return (...args) => {
    // Not Date.now(): a clock set back would block the control.
    const now = performance.now();
    if (now < openAt) return;
    openAt = now + delay;
    handler(...args);
  };
}
