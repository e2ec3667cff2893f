/**
 * For long work in small steps: awaited between them, the pause lets taps and drawing through whenever the script
 * thread was held for some milliseconds.
 */
export function makeYieldToMain(stretch = 8) {
  let start = performance.now();
  return async () => {
    if (performance.now() - start < stretch) return;
    await new Promise((resolve) => setTimeout(resolve));
    start = performance.now();
  };
}
