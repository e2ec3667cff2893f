/**
 * For long work in small steps. Awaited between the steps, the returned function lets taps and rendering through
 * whenever the script thread was busy for `budget` ms.
 */
export function makeYieldToMain(budget = 8) {
  let start = performance.now();
  return async () => {
    if (performance.now() - start < budget) return;
    await new Promise((resolve) => setTimeout(resolve));
    start = performance.now();
  };
}
