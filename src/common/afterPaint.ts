/** Runs a task after the changes of the current event are on the screen, so that it delays neither taps nor typing. */
export function afterPaint(task: () => void) {
  requestAnimationFrame(() => setTimeout(task));
}
