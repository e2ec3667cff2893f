/** Phones keep no tab: a new start begins with the first one. */
export const saveSelectedTab = (_id: string) => {};
export const getSavedTab = (): string | null => null;
