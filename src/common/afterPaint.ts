/** Runs a task once the screen shows what the current event changed, so that it holds up neither tap nor keyboard. */
export function afterPaint(task: () => void) {
  requestAnimationFrame(() => setTimeout(task));
}
