/** Phones do not remember the tab: the app always starts with the first one. */
export const saveSelectedTab = (_id: string) => {};
export const getSavedTab = (): string | null => null;
