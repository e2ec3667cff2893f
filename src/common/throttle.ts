/**
 * Runs `fn` at once on the first call. Later calls run it once on a timer, at least `wait` ms after its last run. It
 * always gets the arguments given here.
 */
export function throttle<A extends unknown[]>(
  fn: (...args: A) => unknown,
  wait: number,
  ...args: A
): () => void {
  let lastRun: number | undefined;
  let timer: ReturnType<typeof setTimeout> | undefined;
  const run = () => {
    lastRun = performance.now();
    fn(...args);
  };
  return () => {
    if (lastRun === undefined) return run();
    clearTimeout(timer);
    timer = setTimeout(run, Math.max(0, wait - (performance.now() - lastRun)));
  };
}
