/** Makes the browser ask before it closes or reloads the page. Returns a function to end this. */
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
