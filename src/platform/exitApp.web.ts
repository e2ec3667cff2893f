/** A page may close only a tab that a script has opened; any other tab becomes empty. */
export function exitApp(): void {
  window.close();
  window.location.replace("about:blank");
}
