/** Until the result is called, the browser asks before it closes the page or loads it anew. */
export function preventReload(): () => void {
  const ask = (event: BeforeUnloadEvent) => {
    event.preventDefault();
    // For older browsers.
    event.returnValue = true;
  };
  window.addEventListener("beforeunload", ask);
  return () => window.removeEventListener("beforeunload", ask);
}

export const isReloadPrevented = (): boolean =>
  !window.dispatchEvent(new Event("beforeunload", { cancelable: true }));
