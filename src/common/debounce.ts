/**
 * Runs only the last call of a burst, `wait` ms after it; with `immediate` only the first, at once. `callback` is
 * called after each run.
 */
export function debounce<A extends unknown[]>(
  fn: (...args: A) => unknown,
  wait = 300,
  immediate = false,
  callback?: () => void,
): (...args: A) => void {
  let timer: ReturnType<typeof setTimeout> | undefined;
  return (...args) => {
    const run = () => {
      fn(...args);
      callback?.();
    };
    const isFirst = timer === undefined;
    clearTimeout(timer);
    timer = setTimeout(() => {
      timer = undefined;
      if (!immediate) run();
    }, wait);
    if (immediate && isFirst) run();
  };
}
