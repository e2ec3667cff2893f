const KEY = "tab";

/** A reload leads back to the tab that was open in this window, unless the browser keeps nothing for the page. */
export function saveSelectedTab(id: string): void {
  try {
    sessionStorage.setItem(KEY, id);
  } catch {
    // The reload leads to the first tab.
  }
}

export function getSavedTab(): string | null {
  try {
    return sessionStorage.getItem(KEY);
  } catch {
    return null;
  }
}
