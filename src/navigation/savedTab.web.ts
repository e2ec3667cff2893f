const KEY = "tab";

/** Remembers the open tab for a reload of this window, unless the browser allows no storage. */
export function saveSelectedTab(id: string): void {
  try {
    sessionStorage.setItem(KEY, id);
  } catch {
    // A reload then opens the first tab.
  }
}

export function getSavedTab(): string | null {
  try {
    return sessionStorage.getItem(KEY);
  } catch {
    return null;
  }
}
