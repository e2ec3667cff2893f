/** Phones keep no tab: a new start begins with the first one. */
export const keepTab = (_id: string) => {};
export const getKeptTab = (): string | null => null;
